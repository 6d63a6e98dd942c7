import { piece, same } from '../phrases.mjs';
import {
  bass,
  bell,
  block,
  brush,
  flute,
  glock,
  guitar,
  harp,
  kalimba,
  kick,
  marimba,
  musicBox,
  pad,
  pizzicato,
  reed,
  shaker,
  sleigh,
  snap,
  vibes,
  zither,
} from '../synth.mjs';

// All music uses keys that contain F, G, A, C and D, so that it fits the sound effects.

const rest = (bars) => '- |'.repeat(bars);
/** Repeats a score of one, two or four bars until it has eight bars. */
const eight = (bars) => bars.repeat(8 / (bars.split('|').length - 1));
const octaveUp = (notes) => notes.replace(/\d/g, (octave) => Number(octave) + 1);

// Music of the rooms and the main board.
const slow = 'b . . . . . . . |';
const walk = 'b . . . . . 3 . | b . . . 3 . b . |';
const soft = '- - x - - - x o |';
const home = {
  verse:
    'A4 . C5 . F5 . E5 . | C5 . . A4 C5 . . . | D5 . . C5 D5 . F5 . | C5 . . . G4 . A4 Bb4 | A4 . . F4 A4 . D5 . | C5 . . . E4 . G4 . | Bb4 . . A4 G4 . D5 . | C5 . . . . . - - |',
  close:
    'A4 . C5 . F5 . E5 . | C5 . . A4 C5 . . . | D5 . . C5 D5 . F5 . | C5 . E5 . G5 . . . | F5 . . E5 D5 . A4 . | D5 . . C5 A4 . F4 . | G4 . Bb4 . A4 . G4 . | F4 . . . . . - - |',
  bridge:
    'D5 . . . . . F5 . | E5 . . . C5 . . . | Bb4 . . . . . D5 . | C5 . . . A4 . . . | D5 . . . F5 . A5 . | G5 . E5 . F5 . D5 . | Bb4 . D5 . G5 . D5 . | F5 . . . E5 . . . |',
  answers: '- | - - - - - E5 G5 . | - | - - - - - C5 F5 . | - | - | - | - - - - - G5 C6 . |',
  rest: 'F5 . . . A5 . . . | G5 . . E5 C5 . . . | D5 . . . F5 . . . | C5 . . . . . . . | Bb4 . . . D5 . . . | F5 . . D5 A4 . . . | D5 . . . . . C5 Bb4 | C5 . . . . . . . |',
  echo: '- | - | - | - - F5 . A5 . C6 . | - | - | - | - - G5 . C6 . F6 . |',
  last: 'A4 . C5 . F5 G5 E5 . | C5 . . A4 C5 . E5 . | D5 . . C5 D5 F5 A5 . | G5 . E5 . C5 . . . | F5 . . E5 D5 . A4 C5 | D5 . . C5 A4 . F4 . | G4 . Bb4 D5 C5 . E4 . | F4 . . . . . - - |',
  under:
    'F4 . . . . . A4 . | G4 . . . E4 . . . | F4 . . . . . D4 . | G4 . . . E4 . . . | D4 . . . F4 . . . | F4 . . . D4 . . . | D4 . . . E4 . . . | C4 . . . . . - - |',
};

// Fast music for the kitchen and the scratch cards.
const busy = {
  a: 'D5 - F5 D5 - Bb4 D5 - | G5 . F5 D5 . - Bb4 C5 | Eb5 - G5 Eb5 - C5 Eb5 - | F5 . Eb5 C5 . - A4 C5 | D5 - F5 D5 - Bb4 D5 - | G5 . F5 D5 . - D5 F5 | Eb5 . D5 C5 A4 . C5 . | Bb4 - - F5 - - Bb4 - |',
  b: 'D5 - F5 D5 - Bb4 D5 - | G5 . F5 D5 . - Bb4 C5 | Eb5 - G5 Eb5 - C5 Eb5 - | F5 . G5 A5 . - F5 A5 | Bb5 . A5 G5 - F5 D5 - | G5 . F5 D5 - Bb4 D5 - | C5 . Eb5 G5 F5 . A4 C5 | Bb4 - - D5 - - Bb4 - |',
  c: 'G5 . . . Bb5 . G5 . | A5 . . G5 F5 . C5 . | F5 . . . A5 . F5 . | G5 . . F5 D5 . . . | Eb5 . . . G5 . Eb5 . | F5 . . Eb5 C5 . A4 . | D5 . . . F5 . D5 . | C5 . . . . . - - |',
  d: 'D5 - F5 D5 - Bb4 D5 - | G5 . F5 D5 . - Bb4 C5 | Eb5 - G5 Eb5 - C5 Eb5 - | F5 . Eb5 C5 . - A4 C5 | D5 F5 Bb5 F5 D5 - F5 - | G5 . F5 D5 . - D5 F5 | Eb5 . D5 C5 A4 . C5 . | Bb4 - - F5 - F5 Bb5 - |',
};

// Festive music with bells.
const feast = {
  a: 'C5 F5 . A5 . F5 G5 A5 | C6 . A5 . F5 . - - | D5 F5 . Bb5 . F5 A5 Bb5 | C6 . G5 . E5 . - - | F5 A5 . D6 . A5 C6 D6 | Bb5 . C6 D6 Bb5 A5 F5 . | G5 . Bb5 . C6 Bb5 G5 E5 | F5 . A5 . F5 . - - |',
  b: 'C5 F5 . A5 . F5 G5 A5 | C6 . A5 . F5 . - - | D5 F5 . Bb5 . F5 A5 Bb5 | C6 . G5 . E5 . - - | F5 A5 . D6 . C6 A5 F5 | Bb5 . A5 G5 F5 . D5 . | G5 A5 Bb5 G5 C6 . E5 G5 | F5 . C6 . F5 . - - |',
  c: 'D5 . F5 . Bb5 . . . | G5 . E5 . C5 . . . | C5 . E5 . A5 . . . | F5 . D5 . A4 . . . | Bb4 . D5 . G5 . . . | E5 . G5 . Bb5 . . . | A5 . . G5 F5 . C5 . | F5 . . . E5 . G5 . |',
  under:
    'A4 C5 . F5 . C5 E5 F5 | A5 . F5 . C5 . - - | Bb4 D5 . F5 . D5 F5 F5 | G5 . E5 . C5 . - - | D5 F5 . A5 . F5 F5 D5 | F5 . A5 Bb5 F5 . D5 . | D5 F5 G5 D5 G5 . C5 E5 | C5 . A5 . C5 . - - |',
};

// A waltz for the room of the lover event.
const tender = {
  a: 'A4 . . . D5 E5 | F5 . . . E5 D5 | C5 . . . . A4 | G4 . . . . . | F4 . . . A4 D5 | Bb4 . . . A4 G4 | A4 . . G4 F4 . | G4 . . . . . |',
  b: 'A4 . . . D5 E5 | F5 . . . G5 A5 | A5 . . G5 F5 . | G5 . . . . C5 | D5 . . . F5 D5 | C5 . . . E5 C5 | Bb4 . . A4 G4 . | F4 . . . . . |',
  c: 'F5 . . E5 F5 . | A5 . . . G5 F5 | D5 . . . F5 . | C5 . . . . . | Bb4 . . A4 Bb4 . | C5 . . . A4 . | G4 . . . Bb4 D5 | C5 . . . . . |',
  d: 'A4 . . . D5 E5 | F5 . . . E5 D5 | C5 . . . F5 . | G5 . . . E5 C5 | D5 . . . F5 D5 | C5 . . . A4 . | Bb4 . . A4 G4 . | F4 . . . . . |',
};

// Music for Halloween.
const spooky = {
  a: 'D5 - F5 - A5 - G#5 A5 | B5 - A5 - G5 - - - | D5 - F5 - A5 - G#5 A5 | C6 - A5 - E5 - - - | D6 - C6 Bb5 - F5 - - | C6 - A5 - F5 - - - | Bb5 - A5 G5 - D5 - - | E5 - G5 - A5 - - - |',
  b: 'D5 - F5 - A5 - G#5 A5 | B5 - A5 - G5 - - - | D5 - F5 - A5 - G#5 A5 | C6 - A5 - E5 - - - | D6 - C6 Bb5 - F5 - - | C6 - A5 - F5 - - - | C6 - A5 G5 - E5 - - | D5 - - A4 - - D5 - |',
  c: 'Bb4 . . D5 G5 . F5 D5 | F5 . . E5 D5 . . . | Bb4 . . D5 G5 . A5 G5 | F5 . . D5 A4 . . . | D5 . . F5 Bb5 . A5 F5 | E5 . . G5 C6 . G5 . | A5 . G5 E5 C5 . . . | E5 . . . A4 . . . |',
};

export default {
  BGM: piece({
    tempo: 92,
    swing: 0.3,
    chords: `F | Am7 | Bbmaj7 | C7sus4 C7 | Dm7 | Am7 | Gm7 | C7sus4 | F | Am7 | Bbmaj7 | C7 | Dm7 | Bbmaj7 | Gm7 C7 | F |
      Bbmaj7 | Am7 | Gm7 | F | Bbmaj7 | Am7 Dm7 | Gm7 | C7sus4 C7 | Dm7 | Am7 | Bbmaj7 | F/A | Gm7 | Dm7 | Bbmaj7 | C7sus4 |
      F | Am7 | Bbmaj7 | C7 | Dm7 | Bbmaj7 | Gm7 C7 | F C7sus4 |`,
    parts: [
      [kalimba, -2, home.verse + home.close + rest(16) + home.last],
      [musicBox, -11, rest(8) + octaveUp(home.close) + home.answers + home.echo + octaveUp(home.close)],
      [flute, -4, rest(16) + home.bridge + rest(16)],
      [vibes, -5, rest(24) + home.rest + rest(8)],
      [flute, -11, rest(32) + home.under],
      [
        guitar,
        -9,
        eight('1 - 3 4 5 - 4 3 | 1 3 4 3 5 - 4 - |') +
          eight('1 3 4 3 5 - 4 3 | 1 3 5 3 4 - 3 - |') +
          eight('1 3 5 4 3 5 4 3 |') +
          rest(8) +
          eight('1 3 4 3 5 3 4 3 | 1 3 5 3 4 - 3 - |'),
        'C4',
      ],
      [harp, -9, rest(24) + eight('1 2 3 4 5 4 3 2 |') + rest(8), 'F4'],
      [pad, -10, '* |', 'C5'],
      [bass, -11, eight(slow) + eight(walk) + eight(walk) + eight(slow) + eight(walk), 'C3'],
      [brush, -19, rest(8) + eight(soft) + eight(soft) + rest(8) + eight(soft)],
      [shaker, -24, rest(16) + eight('x o x o x o x o |') + rest(8) + eight('x o x o x o x o |')],
    ],
  }),
  COOK_BGMMMMM: piece({
    tempo: 112,
    swing: 0.5,
    wet: 0.15,
    chords: `Bb6 | Gm7 | Cm7 | F7 | Bb6 | Gm7 | Cm7 F7 | Bb6 | Bb6 | Gm7 | Cm7 | F7 | Bb6 | Gm7 | Cm7 F7 | Bb6 |
      Eb | F | Dm7 | Gm7 | Cm7 | F7 | Bb6 | F7sus4 F7 | Bb6 | Gm7 | Cm7 | F7 | Bb6 | Gm7 | Cm7 F7 | Bb6 |`,
    parts: [
      [marimba, 0, busy.a + busy.b + '1 - 3 1 - 3 1 - |'.repeat(8) + busy.d, 'Bb4'],
      [glock, -13, rest(8) + octaveUp(busy.b) + rest(8) + octaveUp(busy.d)],
      [flute, -5, rest(16) + busy.c + rest(8)],
      [pizzicato, -9, '- - * - - - * - |', 'F4'],
      [bass, -7, 'b - - - 3 - - - |', 'A2'],
      [shaker, -17, 'x o x o x o x o |'],
      [block, -16, '- - - - - - - - | - - - x - x x - |'],
      [snap, -17, rest(8) + '- x - x |'.repeat(24)],
    ],
  }),
  CHRIS_BACKGROUND: piece({
    tempo: 126,
    chords: `F | F | Bb | C | Dm | Bb | Gm7 C7 | F | F | F | Bb | C | Dm7 | Bb | Gm7 C7 | F |
      Bb | C | Am7 | Dm7 | Gm7 | C7 | F | C7sus4 C7 | F | F | Bb | C | Dm7 | Bb | Gm7 C7 | F |`,
    parts: [
      [glock, -2, feast.a + feast.b + rest(8) + feast.b],
      [musicBox, -4, feast.a + feast.b + rest(8) + feast.b],
      [kalimba, -6, rest(24) + feast.under],
      [flute, -4, rest(16) + feast.c + rest(8)],
      [harp, -9, '1 2 3 4 5 4 3 2 |', 'F4'],
      [pad, -14, '* |', 'A4'],
      [bass, -8, 'b . 3 . |', 'A2'],
      [sleigh, -14, 'x o x o x o x o |'],
      [kick, -11, rest(8) + 'x - x - |'.repeat(24)],
      [snap, -14, rest(8) + '- x - x |'.repeat(24)],
    ],
  }),
  LOVER_BGM: piece({
    tempo: 84,
    beats: 3,
    wet: 0.35,
    chords: `Dm7 | Bbmaj7 | F | C/E | Dm7 | Gm7 | C7sus4 | C7 | Dm7 | Bbmaj7 | F/A | C | Bbmaj7 | Am7 | Gm7 . C7 | F |
      Dm | Dm/C | Bbmaj7 | F/A | Gm7 | F | Gm7 | C7sus4 | Dm7 | Bbmaj7 | F | C/E | Bbmaj7 | Am7 | Gm7 . C7 | F |`,
    parts: [
      [musicBox, 0, tender.a + tender.b + rest(8) + tender.d],
      [flute, -4, rest(16) + tender.c + rest(8)],
      [vibes, -6, rest(8) + tender.b + rest(8) + tender.d],
      [harp, -8, 'b 2 3 4 3 2 |', 'A3'],
      [pad, -11, '* |', 'F4'],
      [bass, -10, rest(8) + 'b . . |'.repeat(24), 'A2'],
    ],
  }),
  HALLOWEEN_BGM: piece({
    tempo: 116,
    swing: 0.9,
    chords: `Dm | G/D | Dm | Am7 | Bb | F/A | Gm | Am7 | Dm | G/D | Dm | Am7 | Bb | F/A | Am7 | Dm |
      Gm | Dm | Gm | Dm | Bb | C | Am7 | Am7 | Dm | G/D | Dm | Am7 | Bb | F/A | Am7 | Dm |`,
    parts: [
      [pizzicato, 0, spooky.a + spooky.b + rest(8) + spooky.b],
      [musicBox, -2, rest(8) + spooky.b + rest(8) + spooky.b],
      [reed, -5, rest(16) + spooky.c + rest(8)],
      [marimba, -10, '- - * - - - * - |', 'D4'],
      [bass, -7, 'b - - - 3 - - - |', 'A2'],
      [shaker, -18, '- o x o - o x o |'],
      [block, -15, '- - - - - - - - | - - - - - x - x |'],
      [pad, -14, rest(16) + '* |'.repeat(8) + rest(8), 'D4'],
    ],
  }),
  PRAYMUSIC: piece({
    tempo: 72,
    wet: 0.35,
    chords: 'F | Dm7 | Gm7 | C7sus4 | F | Bb6 | C7sus4 | F | Dm7 | Am7 | Bb6 | F | Gm7 | Dm7 | C7sus4 | F |',
    parts: [
      [
        zither,
        0,
        `C5 . D5 F5 G5 . A5 . | G5 . F5 D5 F5 . . . | D5 . F5 G5 A5 . C6 . | G5 . . . . . A5 G5 | F5 . G5 A5 C6 . A5 . | D6 . C6 A5 G5 . F5 . | G5 . A5 G5 F5 . D5 . | F5 . . . . . . . |
        ${'- 3 - 4 - 5 - 4 |'.repeat(8)}`,
        'F4',
      ],
      [
        flute,
        -4,
        `${rest(8)} A5 . . . D5 . F5 . | G5 . . A5 C5 . . . | D5 . . F5 G5 . A5 . | C6 . . A5 F5 . . . | D6 . . C6 A5 . G5 . | A5 . . G5 F5 . D5 . | G5 . A5 C6 G5 . F5 G5 | F5 . . . . . - - |`,
      ],
      [harp, -9, 'b . 2 3 4 . 3 . |', 'F3'],
      [pad, -13, '* |', 'F4'],
      [kick, -12, 'x - - - - - o - |'],
      [bell, -16, 'b - - - | - | - | - |', 'F5'],
    ],
  }),
  SCRATCH_BGM: same('COOK_BGMMMMM'),
};
