// All classes that the game finds by name: loading them registers them.
import './generated/classes';
import './generated/shared';
import './Game';
