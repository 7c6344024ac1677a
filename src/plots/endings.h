#pragma once

// The three ends of the story. Which one it is depends on what the player has done: nobody asks.
enum class eEnding { Voice, Names, Arriving };

// Whoever has helped nobody, or kept only some promises, is one more voice on the air.
eEnding GetEnding();
