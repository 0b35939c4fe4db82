/*
 * Tests one call into the cloud library from end to end: finding the function, raising or dropping
 * what the library reports, and owning the object it makes. A reported error waits on the calling
 * thread until something raises or drops it, so a test that sets one also has to consume it.
 * StringList serves as the proxy in the tests of ownership.
 */
#include "CloudSdk/native/NIMBOSDKPINVOKE.h"

#include <barrier>

#include "CloudSdk/CloudTest.h"
#include "CloudSdk/native/NativeLibrary.h"
#include "CloudSdk/native/StringList.h"
#include "CloudSdk/native/SwigTools.h"

namespace Nimbo {
namespace {

using testing::Contains;
using testing::HasSubstr;

// Looks up the whole list by name, so that a function the library lacks shows here and not at its
// first call.
TEST(CloudLibrary, HasEveryFunctionOfTheList) {
    const char* const names[] = {
#define ENTRY(name, ...) "Nimbo_" #name,
#define CHECKED ENTRY
#include "Platform/cloud/Entries.def"
#undef ENTRY
#undef CHECKED
    };
    for (const char* const name : names) EXPECT_NO_THROW(FindFunction(name)) << name;
}

TEST(CloudLibrary, SaysWhatIsMissing) {
    const Entry<void() noexcept, true> entry("Nimbo_NoSuchThing");
    // A failed search leaves the entry's pointer null, so the second call searches again and
    // raises the same error.
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_CLOUD_ERROR(entry(), NotSupported, "NIMBOSDK has no function Nimbo_NoSuchThing");
    EXPECT_CLOUD_ERROR(NativeLibrary("NoSuchLibrary"), NotSupported, "NoSuchLibrary");
    // One that is there, and does not do it.
    EXPECT_CLOUD_ERROR(NIMBOSDKPINVOKE::Application_StartFlurrySession("key"), InvalidOperation,
                       "Nimbo_Application_StartFlurrySession is not available");
}

TEST(CloudLibrary, SeveralErrorsOfOneCallBecomeOne) {
    const StringList list;
    try {
        // Both arguments are wrong and both are reported. The later report, on the count, keeps
        // the earlier one on the index only as text, so inner has no inner of its own.
        list.GetRange(-1, -2);
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.kind, ErrorKind::Argument);
        ASSERT_TRUE(error.inner);
        EXPECT_EQ(error.inner->kind, ErrorKind::ArgumentOutOfRange);
        EXPECT_EQ(error.inner->name, "count");
        EXPECT_STREQ(error.inner->what(),
                     "A number of elements can't be negative Inner Exception: An index can't be negative");
        EXPECT_FALSE(error.inner->inner);
    }
    EXPECT_FALSE(SWIGPendingException::Pending());
}

TEST(CloudLibrary, AnErrorStaysOnItsThread) {
    SWIGPendingException::Set(std::make_shared<Error>(ErrorKind::IO, "mine"));
    std::thread([] { EXPECT_FALSE(SWIGPendingException::Pending()); }).join();
    EXPECT_CLOUD_ERROR(SWIGPendingException::Raise(), IO, "mine");
    // The raise above took the error, so this one finds nothing.
    EXPECT_NO_THROW(SWIGPendingException::Raise());
}

using CloudLibraryLog = CloudTest;
TEST_F(CloudLibraryLog, AnErrorOfAFunctionThatHasNoneIsDropped) {
    StringList list;
    SWIGPendingException::Set(std::make_shared<Error>(ErrorKind::IO, "a stray"));
    // The size entry is unchecked: it still returns its result, and it drops the stray so that
    // Add() below doesn't raise it.
    EXPECT_EQ(list.Count(), 0);
    EXPECT_THAT(logged,
                Contains(HasSubstr("Nimbo_StringList_size reported an error that it should not have: a stray")));
    EXPECT_NO_THROW(list.Add("x"));
}

TEST(CloudProxy, WithoutAnObjectIsNoProxy) {
    // No error is pending here, so the null result alone has to raise.
    EXPECT_CLOUD_ERROR(SwigTools::MakeSessionSharedPtr(nullptr), InvalidOperation,
                       "Nimbo_SwigTools_MakeSessionSharedPtr made no object");
}

TEST(CloudProxy, DeletesItsObjectOnce) {
    std::vector<StringList> lists(5000);
    // The thread gets a copy of the lambda, and a barrier can't be copied, hence the shared
    // pointer. Starting together makes both threads race for the same handles, of which each may
    // be deleted by one of them only.
    const auto disposeAll = [&lists, start = std::make_shared<std::barrier<>>(2)] {
        start->arrive_and_wait();
        for (StringList& list : lists) list.Dispose();
    };
    std::thread other(disposeAll);
    disposeAll();
    other.join();
    try {
        lists[0].Count();
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.kind, ErrorKind::ObjectDisposed);
        EXPECT_STREQ(error.what(), "Cannot access a disposed object.");
        EXPECT_EQ(error.name, "StringList");
    }
}

TEST(CloudProxy, AViewDeletesNothing) {
    StringList list;
    list.Add("kept");
    { const StringList view(list.Handle()); }
    // The view had no delete function, so its end left the object to the list.
    EXPECT_EQ(list.Item(0), "kept");
    StringList moved(std::move(list));
    EXPECT_EQ(moved.Item(0), "kept");
    EXPECT_TRUE(list.IsDisposed());
}

}  // namespace
}  // namespace Nimbo
