/*
 * Defines the description of PlainProgression, which lists no fields.
 */
#include "tests/common/Progression/ProgressionFixture.h"

DESCRIBE(PlainProgression) {}
