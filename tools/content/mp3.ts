import { Mp3Encoder } from '@breezystack/lamejs';
import { RATE } from '../../content/sound/synth.mjs';

const SAMPLES_PER_FRAME = 1152;
/** Number of samples that the encoder adds before the sound. */
const ENCODER_DELAY = 576;

/**
 * Converts a sound to MP3. Frames with sudden changes are taken from a second version with a higher bit rate. This is
 * possible because this encoder's frames don't depend on each other.
 */
export function mp3(sound: Float32Array): Buffer {
  const pcm = Int16Array.from(sound, (value) => Math.round(value * 32767));
  const rich = frames(pcm, 192);
  const chosen = frames(pcm, 64).map((frame, i) => (hasShortWindows(frame) ? (rich[i] ?? frame) : frame));
  const data = Buffer.concat(chosen);
  return Buffer.concat([infoFrame(chosen.length, data.length, sound.length), data]);
}

const hasShortWindows = (frame: Buffer): boolean => Boolean((frame[10] ?? 0) & 0x10 || (frame[17] ?? 0) & 0x02);

function frames(pcm: Int16Array, kbps: number): Buffer[] {
  const encoder = new Mp3Encoder(1, RATE, kbps);
  const parts = [encoder.encodeBuffer(pcm), encoder.flush()];
  const data = Buffer.concat(parts.map((part) => Buffer.from(part.buffer, part.byteOffset, part.length)));
  const found: Buffer[] = [];
  for (let at = 0, size = 0; at < data.length; at += size) {
    size = Math.floor((144000 * kbps) / RATE) + (((data[at + 2] ?? 0) >> 1) & 1);
    found.push(data.subarray(at, at + size));
  }
  return found;
}

/**
 * Returns the first frame of the file. It tells audio players how many samples to cut off at the start and at the end,
 * so that loops have no gap.
 */
function infoFrame(count: number, bytes: number, length: number): Buffer {
  const info = Buffer.alloc(208);
  info.writeUInt32BE(0xfffb50c4);
  info.write('Xing', 21);
  for (const [i, value] of [15, count, bytes + info.length].entries()) info.writeUInt32BE(value, 25 + 4 * i);
  for (let i = 0; i < 100; i++) info[37 + i] = i * 2.56;
  info.write('LAME3.100', 141);
  info.writeUIntBE(ENCODER_DELAY * 4096 + (count * SAMPLES_PER_FRAME - ENCODER_DELAY - length), 162, 3);
  info.writeUInt32BE(bytes + info.length, 169);
  return info;
}
