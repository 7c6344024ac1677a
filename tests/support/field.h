#pragma once

// A field that players never see. Nobody is there but whom the test puts there, and nothing stands in the way. HUSHED and BOAR are
// rows of the tests' own, however strong those of the valley become.
struct Field {
    static constexpr int FIELD = 9000, HUSHED = 9001, BOAR = 9002;
    static void GoToField();
};
