// The song that hands play, for tests of the lanes.
#include "play/song_by_hand.cpp"
