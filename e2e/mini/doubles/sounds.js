/* Sounds for the test doubles of all runtimes except vivo. */

const SOUND_MS = 600;
/** Time after a return in which the game must release the short sounds that the phone has interrupted. */
const RELEASE_MS = 1000;
/** The test fails if the log contains this text. */
const SILENT_SOUND = 'The player does not hear';

/**
 * Returns the runtime's function that creates a sound. If its file is missing, the sound reports an error instead of
 * playing. When the game is hidden, the phone interrupts all sounds. None continues by itself, and none reports its end.
 */
export function createSoundFactory(phone, maxSounds = Number.POSITIVE_INFINITY) {
  const sounds = new Set();
  let releaseTimer;
  phone.listenTo('hide')(() => {
    clearTimeout(releaseTimer);
    for (const sound of sounds) sound.interrupt();
  });
  phone.listenTo('show')(() => {
    releaseTimer = setTimeout(() => {
      for (const { isInterrupted, audio } of sounds)
        if (isInterrupted && !audio.loop) console.error(`${SILENT_SOUND} later sounds: "${audio.src}" is not released`);
    }, RELEASE_MS);
  });
  return () => {
    if (sounds.size === maxSounds) throw new Error('createInnerAudioContext: too many sounds');
    const sound = createSound(phone, () => sounds.delete(sound));
    sounds.add(sound);
    return sound.audio;
  };
}

function createSound(phone, release) {
  const told = {};
  let isPlaying = false;
  let endTimer;
  let missing;
  const stop = () => {
    isPlaying = false;
    clearTimeout(endTimer);
  };
  const sound = {
    isInterrupted: false,
    interrupt() {
      sound.isInterrupted ||= isPlaying;
      stop();
    },
    audio: Object.seal({
      src: '',
      loop: false,
      volume: 1,
      play() {
        stop();
        sound.isInterrupted = false;
        missing = /^https?:/.test(this.src) || phone.fileAt(this.src) ? undefined : this.src;
        if (missing) {
          setTimeout(() => told.error?.({ errMsg: 'no such file' }));
          return;
        }
        isPlaying = true;
        if (this.loop) return;
        endTimer = setTimeout(() => {
          isPlaying = false;
          told.ended?.();
        }, SOUND_MS);
      },
      pause: stop,
      stop,
      seek() {},
      destroy() {
        stop();
        release();
        if (missing) console.error(`${SILENT_SOUND} "${missing}"`);
      },
      onEnded(listener) {
        told.ended = listener;
      },
      onError(listener) {
        told.error = listener;
      },
    }),
  };
  return sound;
}
