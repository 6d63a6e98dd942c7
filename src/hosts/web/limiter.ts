/** How much louder everything is than it was written, in decibels; the limiter's own gain comes on top. */
const GAIN_DB = 0.9;

/** Where all sounds meet before the speaker: what adds up beyond its ceiling is held down instead of crackling. */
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
