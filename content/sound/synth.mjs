// Synthesizer for all sounds of the game.
// A sound is a mono Float32Array with the sample rate `RATE`. Times are in seconds. Pitches are names of notes ("Bb4")
// or hertz.

export const RATE = 44100;
const { PI, sin, cos, tan, abs, min, max, floor, ceil, round, sqrt, log10 } = Math;
const samples = (seconds) => max(1, round(seconds * RATE));
const STEPS = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };
const ALTER = { '#': 1, b: -1 };

export const key = (note) => STEPS[note[0]] + (ALTER[note[1]] ?? 0) + 12 * (Number(note.at(-1)) + 1);
export const hz = (pitch) => (typeof pitch === 'number' ? pitch : 440 * 2 ** ((key(pitch) - 69) / 12));

/**
 * Returns a generator of random numbers from 0 to below 1. The same seed gives the same numbers, so builds are
 * reproducible.
 */
export function randomFrom(seed = 1) {
  let state = seed * 2654435761;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/**
 * Returns a function that interpolates between the values. Its argument is 0 for the first value and 1 for the last
 * one.
 */
export const glide =
  (...values) =>
  (x) => {
    const place = min(max(x, 0), 1) * (values.length - 1);
    const left = min(floor(place), max(values.length - 2, 0));
    return values[left] + (place - left) * ((values[left + 1] ?? values[left]) - values[left]);
  };

function cached(make) {
  const made = new Map();
  return (...all) => {
    const args = all.slice(0, make.length);
    const id = args.join();
    if (!made.has(id)) made.set(id, make(...args));
    return made.get(id);
  };
}

/**
 * Mixes sounds. A layer is [start, sound, gain, time until it is damped]. `loop` is the length of a loop in seconds.
 * Sounds that are still playing at the end of the loop continue at its start.
 */
export function mix(layers, loop) {
  const end = layers.reduce((last, [start, sound]) => max(last, samples(start) + sound.length), 1);
  const out = new Float32Array(loop ? samples(loop) : end);
  for (const [start, sound, gain = 1, length = Infinity] of layers) {
    const damped = samples(length);
    const fade = samples(0.25);
    let to = (start > 0 ? samples(start) : 0) % out.length;
    for (let i = 0; i < min(sound.length, damped + fade); i++) {
      out[to] += sound[i] * gain * (i < damped ? 1 : 1 - (i - damped) / fade);
      if (++to === out.length) to = 0;
    }
  }
  return out;
}

export function noise(length, seed) {
  const random = randomFrom(seed);
  return Float32Array.from({ length: samples(length) }, () => random() * 2 - 1);
}

/**
 * Filters a sound. `kind` is "low", "band" or "high". `cutoff` is in hertz, or a function of the position from 0 to 1.
 */
export function filter(sound, kind, cutoff, q = 0.7) {
  const moves = typeof cutoff === 'function';
  const out = new Float32Array(sound.length);
  let [g, share, one, two] = [0, 0, 0, 0];
  for (let i = 0; i < sound.length; i++) {
    if (i === 0 || (moves && i % 16 === 0)) {
      g = tan((PI * min(moves ? cutoff(i / sound.length) : cutoff, 20000)) / RATE);
      share = 1 / (1 + g * (g + 1 / q));
    }
    const band = (one + g * (sound[i] - two)) * share;
    const low = two + g * band;
    one = 2 * band - one;
    two = 2 * low - two;
    out[i] = kind === 'low' ? low : kind === 'band' ? band / q : sound[i] - band / q - low;
  }
  return out;
}

/** Changes the volume of a sound over time. `curve` returns the factor for a position from 0 (start) to 1 (end). */
export const shape = (sound, curve) => sound.map((value, i) => value * curve(i / sound.length));
export function ease(sound, fadeIn, fadeOut) {
  const [first, last] = [samples(fadeIn), samples(fadeOut)];
  return sound.map((value, i) => {
    const edge = min(i / first, (sound.length - 1 - i) / last);
    return edge < 1 ? value * sin((PI / 2) * edge) ** 2 : value;
  });
}

/**
 * Adds the reverb of a small wooden room. `wet` is its share from 0 to 1. A loop is processed twice, so that its start
 * contains the echo of its end.
 */
export function reverb(sound, wet, { fade = 0.7, dark = 4500, loop = false } = {}) {
  if (!wet) return sound;
  const delay = (size) => ({ data: new Float32Array(size), at: 0, low: 0, keep: 10 ** ((-3 * size) / (fade * RATE)) });
  const lines = [1031, 1327, 1523, 1801, 2081, 2437, 2689, 3049].map(delay);
  const spread = [241, 419, 677].map(delay);
  const damp = 1 - Math.exp((-2 * PI * dark) / RATE);
  const out = new Float32Array(loop ? sound.length : sound.length + samples(fade * 0.9));
  for (let pass = loop ? 0 : 1; pass < 2; pass++) {
    for (let i = 0; i < out.length; i++) {
      const dry = sound[i] ?? 0;
      let send = dry;
      for (const line of spread) {
        const old = line.data[line.at];
        line.data[line.at] = send + old * 0.6;
        send = old - line.data[line.at] * 0.6;
        if (++line.at === line.data.length) line.at = 0;
      }
      let sum = 0;
      for (const line of lines) sum += line.low += damp * (line.data[line.at] - line.low);
      lines.forEach((line, n) => {
        line.data[line.at] = (line.low - sum / 4) * line.keep + (n % 2 ? -send : send);
        if (++line.at === line.data.length) line.at = 0;
      });
      out[i] = dry + sum * wet * 0.35;
    }
  }
  return out;
}

/** Filters a sound the way the ear does, to measure its loudness. */
function weightLikeEar(sound) {
  const [low, band, high] = ['low', 'band', 'high'].map((kind) => filter(sound, kind, 1887));
  return filter(
    sound.map((_, i) => low[i] + 1.259 * band[i] + 1.585 * high[i]),
    'high',
    38,
    0.5,
  );
}

/** Returns the loudness in LUFS of a filtered sound: of the loudest 0.4 s, or of the whole sound. */
function lufsOf(wave, whole) {
  const size = whole ? wave.length : samples(0.4);
  let [sum, most] = [0, 0];
  wave.forEach((value, i) => {
    sum += value ** 2 - (i >= size ? wave[i - size] ** 2 : 0);
    most = max(most, sum);
  });
  return 10 * log10(most / size + 1e-12) - 0.691;
}

/**
 * Returns the loudness in LUFS: the mean of the values for headphones and for a phone's speaker, which plays little
 * below 400 Hz.
 */
export function loudness(sound, whole = false) {
  const wave = weightLikeEar(sound);
  return (lufsOf(wave, whole) + lufsOf(filter(wave, 'high', 400), whole)) / 2;
}

export const peak = (sound) => sound.reduce((most, value) => max(most, abs(value)), 0);

/**
 * Limits peaks to `ceiling` by lowering the volume around them. The volume of a loop does not jump when it starts
 * again.
 */
export function limit(sound, ceiling) {
  const size = 400;
  const count = ceil(sound.length / size);
  const need = Array.from({ length: count }, (_, n) =>
    min(1, ceiling / peak(sound.subarray(n * size, (n + 1) * size))),
  );
  const calm = need.map((gain, n) => min(gain, need.at(n - 1), need[(n + 1) % count]));
  return sound.map((value, i) => {
    const place = i / size - 0.5;
    const left = floor(place);
    return value * (calm.at(left) + (place - left) * (calm[(left + 1) % count] - calm.at(left)));
  });
}

/**
 * Gives a raw sound the loudness, reverb and maximum length of its recipe, without clicks. Sounds with high peaks can
 * be quieter than their recipe says.
 */
export function finish(sound, { loud, wet = 0, most, loop }) {
  // Maximum peak. A loop and an effect that play at the same time stay below -1 dBFS.
  const ceiling = loop ? 0.23 : 0.65;
  let out = sound;
  if (!loop) {
    out = filter(reverb(sound, wet), 'high', 70);
    const quiet = peak(out) / 60; // The quiet end of a sound is cut off, because the music covers it.
    const last = out.findLastIndex((value) => abs(value) > quiet);
    out = ease(out.slice(0, min(last, samples(most))), 0.0005, min(0.12, last / RATE / 3));
  }
  const volume = min(10 ** ((loud - loudness(out, Boolean(loop))) / 20), ((loop ? 2 : 1.4) * ceiling) / peak(out));
  return limit(
    out.map((value) => value * volume),
    ceiling,
  );
}

// Returns a sum of sines that fade out. A mode is [frequency in hertz, gain, seconds until it is silent].

export function ring(modes) {
  const out = new Float32Array(samples(max(...modes.map((mode) => mode[2]))));
  for (const [pitch, gain, fade] of modes) {
    const turn = (2 * PI * pitch) / RATE;
    if (turn > 2.6) continue;
    const keep = 10 ** (-3 / (fade * RATE));
    const [a, b] = [2 * keep * cos(turn), keep * keep];
    let [now, before] = [0, (-gain * sin(turn)) / keep];
    for (let i = 0, end = min(out.length, samples(fade)); i < end; i++) {
      out[i] += now;
      [now, before] = [a * now - b * before, now];
    }
  }
  return out;
}

/**
 * Creates an instrument that is struck or plucked. `soft` is the length of the attack in seconds, `hit` the loudness of
 * the mallet or finger. High notes fade sooner.
 */
const struck = (modes, { soft = 0.002, hit = 0.1, tone = 2500 } = {}) =>
  cached((pitch) => {
    const root = hz(pitch);
    const bar = ring(modes.map(([ratio, gain, fade]) => [root * ratio, gain, fade * sqrt(440 / root)]));
    const touch = filter(
      shape(noise(0.03, 5), (x) => (1 - x) ** 6),
      'low',
      tone,
    );
    return mix([
      [0, ease(bar, soft, 0.02)],
      [0, ease(touch, 0.001, 0.005), hit],
    ]);
  });

const string = (count, pick, bright, fade) =>
  Array.from({ length: count }, (_, i) => [
    (i + 1) * (1 + 0.0002 * i * i),
    sin((i + 1) * PI * pick) / (i + 1) ** bright,
    fade / (1 + 0.35 * i),
  ]);

export const marimba = struck(
  [
    [1, 1, 1],
    [3.93, 0.2, 0.22],
    [9.4, 0.05, 0.07],
  ],
  { hit: 0.25, tone: 1500 },
);
export const vibes = struck(
  [
    [1, 0.9, 3.4],
    [1.002, 0.25, 3],
    [4, 0.12, 0.9],
    [10, 0.03, 0.1],
  ],
  { soft: 0.004, hit: 0.08, tone: 1200 },
);
export const kalimba = struck(
  [
    [1, 1, 1.6],
    [2, 0.18, 0.9],
    [3.01, 0.07, 0.4],
    [5.8, 0.1, 0.16],
    [8.3, 0.04, 0.08],
  ],
  { hit: 0.22 },
);
export const musicBox = struck(
  [
    [1, 0.8, 2.2],
    [2, 0.2, 1.4],
    [3, 0.12, 0.7],
    [5.42, 0.1, 0.3],
    [8.1, 0.04, 0.12],
  ],
  { soft: 0.001, hit: 0.12, tone: 5000 },
);
export const glock = struck(
  [
    [1, 0.8, 2.4],
    [2.76, 0.22, 0.8],
    [5.4, 0.1, 0.25],
  ],
  { soft: 0.001, hit: 0.08, tone: 5000 },
);
export const bell = struck(
  [
    [1, 0.7, 2.6],
    [2, 0.35, 1.8],
    [3, 0.2, 1],
    [4.2, 0.14, 0.6],
    [5.4, 0.08, 0.3],
  ],
  { soft: 0.001, hit: 0.08, tone: 4000 },
);
export const guitar = struck(string(14, 0.21, 1.35, 2.6), { hit: 0.16, tone: 1600 });
export const harp = struck(string(12, 0.4, 1.7, 3.2), { soft: 0.003, hit: 0.08, tone: 1200 });
export const pizzicato = struck(string(12, 0.17, 1.3, 0.9), { soft: 0.003, hit: 0.1, tone: 1200 });
export const zither = struck(string(18, 0.09, 1.05, 2.6), { soft: 0.001, hit: 0.15, tone: 4000 });
export const bass = struck(string(9, 0.3, 0.95, 1.5), { soft: 0.006, hit: 0.12, tone: 700 });

// Creates an instrument that holds notes. It is called with a pitch and a length in seconds.

const held = (harmonics, { attack = 0.06, release = 0.12, vibrato = 0, apart = 0, breath = 0 } = {}) =>
  cached((pitch, length) => {
    const wave = (turn) => harmonics.reduce((sum, gain, n) => sum + gain * sin(turn * (n + 1)), 0);
    const table = Float32Array.from({ length: 2049 }, (_, i) => wave((2 * PI * i) / 2048));
    const out = new Float32Array(samples(length + release));
    const voices = apart ? [-1, 0.15, 1] : [0];
    for (const side of voices) {
      let place = (side + 1) * 700;
      for (let i = 0; i < out.length; i++) {
        const sway = vibrato * sin(2 * PI * 5.2 * (i / RATE)) * min(1, i / RATE / 0.5);
        place = (place + (2048 * hz(pitch) * (1 + side * apart + sway)) / RATE) % 2048;
        const left = floor(place);
        out[i] += (table[left] + (place - left) * (table[left + 1] - table[left])) / voices.length;
      }
    }
    const air = breath ? filter(noise(length + release, 9), 'band', hz(pitch) * 2, 1.5) : out;
    return ease(
      out.map((value, i) => (value + (breath && air[i] * breath)) * (1 - (0.3 * i) / out.length)),
      attack,
      release,
    );
  });

export const pad = held([1, 0.42, 0.24, 0.12, 0.07, 0.04], { attack: 0.5, release: 0.9, apart: 0.0022 });
export const flute = held([1, 0.2, 0.1, 0.03], { attack: 0.07, release: 0.16, vibrato: 0.004, breath: 0.12 });
export const reed = held([1, 0.06, 0.5, 0.05, 0.22, 0.03, 0.09], { attack: 0.03, release: 0.08, vibrato: 0.002 });

export const knock = (pitch = 420) =>
  ring([
    [pitch, 1, 0.3],
    [pitch * 2.37, 0.45, 0.18],
    [pitch * 3.9, 0.22, 0.1],
    [pitch * 6.1, 0.1, 0.04],
  ]);
export const coin = (pitch = 2400) =>
  ring([
    [pitch, 0.6, 0.5],
    [pitch * 1.48, 0.5, 0.4],
    [pitch * 2.61, 0.3, 0.25],
    [pitch * 3.3, 0.2, 0.12],
  ]);

/** A sine whose pitch changes. A higher `body` makes it fade faster. */
export function slide(length, pitch, body = 4) {
  let turn = 0;
  const line = Float32Array.from({ length: samples(length) }, (_, i) => {
    const x = i / samples(length);
    turn += (2 * PI * pitch(x)) / RATE;
    return sin(turn) * (1 - x) ** body;
  });
  return ease(line, 0.002, 0.004);
}
export const pop = (pitch = 500) => slide(0.09, (x) => pitch * (0.7 + 1.1 * x ** 0.6), 3);
export const bubble = (pitch = 600) => slide(0.16, (x) => pitch * (1 + 0.9 * x * x), 2.5);
/** A heavy object that lands. The distortion adds overtones, because small speakers cannot play the low tone itself. */
export const thud = (pitch = 110) =>
  mix([
    [0, slide(0.25, (x) => pitch * (1 + 1.6 * (1 - x) ** 12), 3).map((value) => Math.tanh(3 * value)), 0.35],
    [0, knock(pitch * 4), 0.6],
  ]);

/**
 * The sound of moving air: filtered noise that gets louder, then quieter. `colours` are its frequencies in hertz, from
 * start to end.
 */
export const swish = (length, colours, q = 2, seed = 3) =>
  shape(filter(noise(length, seed), 'band', glide(...colours), q), (x) => sin(PI * x ** 0.8) ** 2);

/** Cloth, paper or snow: many short grains of noise. */
export function rustle(length, colour = 2500, grains = 40, seed = 4) {
  const random = randomFrom(seed);
  const grain = (n) =>
    shape(filter(noise(0.05, n), 'band', colour * (0.7 + 0.6 * random()), 1), (x) => sin(PI * x ** 0.5) ** 2);
  return mix(
    Array.from({ length: ceil(length * grains) }, (_, n) => [
      max(0, length - 0.05) * random(),
      grain(n + 1),
      0.3 + 0.7 * random(),
    ]),
  );
}

/** A soft explosion. */
export const puff = (length, colour) =>
  shape(
    filter(noise(length, 8), 'low', (x) => colour * (1 - x) + 150),
    (x) => min(1, x * 60) * (1 - x) ** 4,
  );

const VOWELS = {
  a: [900, 1400, 2900],
  e: [560, 2100, 2900],
  i: [340, 2600, 3300],
  o: [520, 950, 2700],
  u: [370, 780, 2600],
  m: [260, 1100, 2400],
};
/**
 * Voice of a small animal or person. It changes through all `pitches` and `vowels` from start to end. `rough` adds a
 * purr.
 */
export function voice(length, pitches, vowels, { rough = 0, breath = 0.03, size = 1.15 } = {}) {
  const pitch = glide(...pitches);
  const mouth = [0, 1, 2].map((n) => glide(...[...vowels].map((vowel) => VOWELS[vowel][n] * size)));
  const open = glide(...[...vowels].map((vowel) => (vowel === 'm' ? 0.35 : 1)));
  const gains = new Float32Array(24);
  const air = noise(length, 6);
  let turn = 0;
  const out = air.map((wind, i) => {
    const x = i / air.length;
    turn += (2 * PI * pitch(x) * (1 + 0.012 * sin(i / 1300))) / RATE;
    let sum = 0;
    for (let n = 1; n <= 24 && n * pitch(x) < 9000; n++) {
      if (i % 32 === 0) {
        const gain = mouth.reduce(
          (all, at, f) => all + [1, 0.6, 0.25][f] / (1 + ((n * pitch(x) - at(x)) / 170) ** 2),
          0.02,
        );
        gains[n - 1] += (gain / sqrt(n) - gains[n - 1]) * (i ? 0.2 : 1);
      }
      sum += gains[n - 1] * sin(n * turn);
    }
    return (sum + wind * breath) * open(x) * (1 - rough * (0.5 + 0.5 * sin((2 * PI * 34 * i) / RATE)));
  });
  return ease(
    shape(out, (x) => sin(PI * x ** 0.7) ** 0.6),
    0.01,
    0.02,
  );
}

export const kick = cached(() =>
  mix([
    [0, slide(0.22, (x) => 62 + 120 * (1 - x) ** 10, 2.5)],
    [0, knock(190), 0.25],
  ]),
);
export const shaker = cached(() => shape(filter(noise(0.09, 2), 'high', 5500), (x) => sin(PI * x ** 0.45) ** 3));
export const brush = cached(() =>
  shape(filter(noise(0.2, 7), 'band', 2600, 0.6), (x) => min(1, x * 20) * (1 - x) ** 5),
);
const flick = (seed) => shape(filter(noise(0.07, seed), 'band', 1900, 2), (x) => (1 - x) ** 8);
export const snap = cached(() =>
  mix([
    [0, flick(11), 0.5],
    [0.011, flick(12), 0.75],
    [0.024, flick(13)],
  ]),
);
export const block = cached(() => knock(880));
const jingle = (high) =>
  ease(ring([5100, 6300, 7700, 9100].map((pitch, n) => [pitch * high, 0.3 / (1 + n * 0.4), 0.16])), 0.001, 0.01);
export const sleigh = cached(() => mix([0, 0.02, 0.045, 0.07].map((at, n) => [at, jingle(1 + 0.03 * n), 1 - n * 0.2])));

const CHORDS = {
  '': [0, 4, 7],
  m: [0, 3, 7],
  6: [0, 4, 7, 9],
  7: [0, 4, 7, 10],
  maj7: [4, 7, 11], // Without the root note, because it would sound dissonant next to the seventh.
  m7: [0, 3, 7, 10],
  '7sus4': [0, 5, 7, 10],
};

function chordOf(name) {
  const [, root, kind, under] = /^([A-G][#b]?)([^/]*)(?:\/(.+))?$/.exec(name);
  return { under: key(`${under ?? root}0`) % 12, tones: CHORDS[kind].map((step) => (key(`${root}0`) + step) % 12) };
}
const near = (tone, centre) => centre - 6 + ((((tone - centre + 6) % 12) + 12) % 12);

/**
 * Reads a score. Bars are split into equal steps. `.` continues the last note, `-` is silence.
 * Returns [bar, position in the bar from 0 to 1, length in bars, token] for each note and each silence.
 */
export function read(score) {
  const notes = [];
  score
    .split('|')
    .map((bar) => bar.trim())
    .filter(Boolean)
    .forEach((bar, number) => {
      const steps = bar.split(/\s+/);
      steps.forEach((token, i) => {
        if (token === '.') notes.at(-1)[2] += 1 / steps.length;
        else notes.push([number, i / steps.length, 1 / steps.length, token]);
      });
    });
  return notes;
}

/**
 * Returns a piece of music that loops without a gap. `chords` determines its length. Shorter scores of the parts are
 * repeated.
 * A part is [instrument, level, score, centre]. `level` is its loudness in dB, relative to the other parts.
 * A step of a score can be:
 * - a note, such as "F4"
 * - `x` or `o`, a strong or a weak beat of a drum
 * - notes of the current chord near the centre: `1`, `2`, `3` and so on from low to high, `b` for the bass, `*` for all
 */
export function song({ tempo, beats = 4, swing = 0, wet = 0.25, chords, parts }) {
  const harmony = read(chords).map(([bar, at, length, name]) => ({ to: bar + at + length, ...chordOf(name) }));
  const total = harmony.at(-1).to;
  const bar = (beats * 60) / tempo;
  const late = 0.5 + swing / 6;
  const time = (place) => {
    const beat = floor(place * beats + 1e-6);
    const share = max(0, place * beats - beat);
    return ((beat + (share < 0.5 ? share * 2 * late : late + (share - 0.5) * 2 * (1 - late))) * 60) / tempo;
  };
  const keysOf = (token, chord, centre) => {
    const voices = chord.tones.map((tone) => near(tone, centre)).sort((a, b) => a - b);
    if (token === '*') return voices;
    if (token === 'b') return [near(chord.under, centre)];
    if (/^\d/.test(token)) return [voices[(token - 1) % voices.length] + 12 * floor((token - 1) / voices.length)];
    return [/[xo]/.test(token) ? 0 : key(token)];
  };
  const random = randomFrom(total);
  const tracks = parts.map(([play, gain, score, centre = 'C4']) => {
    const steps = read(score);
    const size = steps.at(-1)[0] + 1;
    const layers = [];
    for (let turn = 0; turn < total; turn += size) {
      for (const [number, at, length, token] of steps) {
        const start = turn + number + at;
        if (token === '-' || start >= total) continue;
        const chord = harmony.find(({ to }) => start < to - 1e-6);
        // Single notes of a chord are damped when the chord changes.
        const rings = token === '*' ? Infinity : /^[b\d]/.test(token) ? chord.to - start : length;
        const accent =
          (at === 0 ? 1 : (at * beats) % 1 ? 0.8 : 0.9) *
          (token === 'o' ? 0.45 : 1) *
          (0.94 + 0.12 * random()) *
          (0.88 + 0.2 * sin((PI * (start % 4)) / 4)); // Gets louder and quieter every four bars.
        const moment = max(0, time(start) + 0.008 * (random() - 0.5));
        for (const [n, note] of keysOf(token, chord, key(centre)).entries()) {
          const sound = play(440 * 2 ** ((note - 69) / 12), round(length * bar * 100) / 100);
          // The notes of a chord start shortly after each other.
          layers.push([moment + n * 0.012, sound, accent, rings * bar]);
        }
      }
    }
    const track = mix(layers, total * bar);
    return [0, track, 10 ** ((gain - 20 - lufsOf(weightLikeEar(track))) / 20)];
  });
  return reverb(mix(tracks, total * bar), wet, { fade: 1.5, dark: 3500, loop: true });
}
