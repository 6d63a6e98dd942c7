const SHIFTS = Int32Array.of(7, 12, 17, 22, 5, 9, 14, 20, 4, 11, 16, 23, 6, 10, 15, 21);
const SINES = Int32Array.from({ length: 64 }, (_, index) => Math.floor(Math.abs(Math.sin(index + 1)) * 2 ** 32) | 0);

/**
 * Returns the MD5 checksum of a text in UTF-8, as lower-case hexadecimal digits. The server checks signatures with it.
 */
export function md5(text: string): string {
  const words = toPaddedWords(text);
  const state = Int32Array.of(0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476);
  for (let block = 0; block < words.length; block += 16) hashBlock(state, words, block);
  return [...new Uint8Array(state.buffer)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * Adds a block of 16 words to the checksum in `state`. Creates no objects, because it runs very often for each upload
 * of the save.
 */
function hashBlock(state: Int32Array, words: Int32Array, block: number): void {
  let a = state[0] as number;
  let b = state[1] as number;
  let c = state[2] as number;
  let d = state[3] as number;
  for (let step = 0; step < 64; step++) {
    let f: number;
    let word: number;
    if (step < 16) {
      f = d ^ (b & (c ^ d));
      word = step;
    } else if (step < 32) {
      f = c ^ (d & (b ^ c));
      word = (5 * step + 1) & 15;
    } else if (step < 48) {
      f = b ^ c ^ d;
      word = (3 * step + 5) & 15;
    } else {
      f = c ^ (b | ~d);
      word = (7 * step) & 15;
    }
    const sum = (a + f + (SINES[step] as number) + (words[block + word] as number)) | 0;
    const shift = SHIFTS[((step >> 4) << 2) | (step & 3)] as number;
    a = d;
    d = c;
    c = b;
    b = (b + ((sum << shift) | (sum >>> (32 - shift)))) | 0;
  }
  state[0] = ((state[0] as number) + a) | 0;
  state[1] = ((state[1] as number) + b) | 0;
  state[2] = ((state[2] as number) + c) | 0;
  state[3] = ((state[3] as number) + d) | 0;
}

/**
 * Converts the text to 32-bit words as MD5 needs them: the text, a 1 bit, zeros, and the length of the text. The order
 * of the bytes is right only on little-endian devices, but all supported devices are little-endian.
 */
function toPaddedWords(text: string): Int32Array {
  const bytes = utf8(text);
  const words = new Int32Array((((bytes.length + 8) >> 6) + 1) * 16);
  const padding = new Uint8Array(words.buffer);
  padding.set(bytes);
  padding[bytes.length] = 0x80;
  words[words.length - 2] = bytes.length << 3;
  words[words.length - 1] = Math.floor(bytes.length / 2 ** 29);
  return words;
}

function utf8(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length);
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    if (code > 0x7f) return Uint8Array.from(utf8Codes(text));
    bytes[index] = code;
  }
  return bytes;
}

function utf8Codes(text: string): number[] {
  return [...encodeURIComponent(text).matchAll(/%(..)|./g)].map(([sign, code]) =>
    code ? Number.parseInt(code, 16) : sign.charCodeAt(0),
  );
}
