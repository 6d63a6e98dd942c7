import type { WallClock } from '#engine/Host';
import type { RuntimeSound } from '#hosts/mini/host/Machine';

const SOUND_MS = 1000;
/** Milliseconds until a sound reports that it can't play. */
const ERROR_MS = 10;

interface PhoneSound extends RuntimeSound {
  isPlaying: boolean;
  /** True if the phone has paused the sound. It then never ends by itself. */
  isInterrupted: boolean;
}

/**
 * The sounds of a mini game. The phone interrupts all of them when the game is hidden. None continues by itself, and
 * none reports its end.
 */
export class PhoneSounds {
  /** True during a call, in which no sound can play. */
  isInCall = false;
  private readonly sounds = new Set<PhoneSound>();

  constructor(
    private readonly after: WallClock['after'],
    /** Returns true if a sound can be played from this address. */
    private readonly exists: (address: string) => boolean,
    /** Number of sounds that can exist at the same time. */
    private readonly maxSounds: number,
  ) {}

  interrupt(): void {
    for (const sound of this.sounds) {
      sound.isInterrupted ||= sound.isPlaying;
      sound.isPlaying = false;
    }
  }

  /** True if music plays. */
  get hasMusic(): boolean {
    return [...this.sounds].some(({ loop, isPlaying }) => loop && isPlaying);
  }

  /** Number of short sounds that were interrupted, and that the game has not released. */
  get unreleasedCount(): number {
    return [...this.sounds].filter(({ loop, isInterrupted }) => !loop && isInterrupted).length;
  }

  create(): RuntimeSound {
    const { sounds, after } = this;
    if (sounds.size >= this.maxSounds) throw new Error('createInnerAudioContext:fail too many sounds');
    let onEnded = () => {};
    let onError: Parameters<NonNullable<RuntimeSound['onError']>>[0] = () => {};
    const stop = () => void Object.assign(sound, { isPlaying: false, isInterrupted: false });
    const sound: PhoneSound = {
      src: '',
      loop: false,
      volume: 1,
      isPlaying: false,
      isInterrupted: false,
      play: () => {
        stop();
        if (this.isInCall || !this.exists(sound.src)) {
          after(ERROR_MS, () => onError({ errMsg: 'play:fail' }));
          return;
        }
        sound.isPlaying = true;
        if (sound.loop) return;
        after(SOUND_MS, () => {
          if (!sound.isPlaying) return;
          stop();
          onEnded();
        });
      },
      pause: stop,
      stop,
      destroy: () => void sounds.delete(sound),
      onEnded: (listener) => {
        onEnded = listener;
      },
      onError: (listener) => {
        onError = listener;
      },
    };
    sounds.add(sound);
    return sound;
  }
}
