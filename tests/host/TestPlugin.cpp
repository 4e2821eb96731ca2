#include "tests/host/TestPlugin.h"

namespace {

TestPlugin::Work gWork;

} // namespace

TestPlugin::Steps::Steps(Work work)
{
    gWork = std::move(work);
}

TestPlugin::Steps::~Steps()
{
    gWork = nullptr;
}

bool TestPlugin::DoParameters()
{
    return PPlugin::DoParameters() && (!gWork || gWork(*this, host::kParameters));
}

bool TestPlugin::DoPrepare()
{
    return PPlugin::DoPrepare() && (!gWork || gWork(*this, host::kPrepare));
}

bool TestPlugin::DoStart()
{
    return PPlugin::DoStart() && (!gWork || gWork(*this, host::kStart));
}

bool TestPlugin::DoContinue()
{
    return PPlugin::DoContinue() && (!gWork || gWork(*this, host::kContinue));
}

void TestPlugin::DoFinish()
{
    PPlugin::DoFinish();
    if (gWork)
        gWork(*this, host::kFinish);
}

std::unique_ptr<Teskar::CTamrishFilter> Teskar::CTamrishFilter::Create()
{
    return std::make_unique<TestPlugin>();
}
