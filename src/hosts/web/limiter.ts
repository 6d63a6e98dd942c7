/** Gain of all sounds in decibels. The limiter adds a gain of its own. */
const GAIN_DB = 0.9;

/**
 * Creates a limiter for the total volume of all sounds, and returns its input. Without it, many sounds together would
 * distort.
 */
export function openLimiter(context: BaseAudioContext): AudioNode {
  const input = context.createGain();
  input.gain.value = 10 ** (GAIN_DB / 20);
  const limiter = context.createDynamicsCompressor();
  limiter.threshold.value = -5;
  limiter.knee.value = 0;
  limiter.ratio.value = 20;
  limiter.attack.value = 0;
  limiter.release.value = 0.12;
  input.connect(limiter).connect(context.destination);
  return input;
}
