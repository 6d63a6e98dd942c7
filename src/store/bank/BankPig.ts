import type { Skeleton } from '#engine/components/Skeleton';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { AudioManager } from '#framework/sound/AudioManager';
import { playSound } from '#framework/sound/playSound';
import { getProgressIdx } from './savings';

const HIT_SOUNDS = [
  AudioPath.PACK_PIGGY_CRACK_TAP_1,
  AudioPath.PACK_PIGGY_CRACK_TAP_2,
  AudioPath.PACK_PIGGY_CRACK_TAP_3,
] as const;
const INVITATION_SOUND = AudioPath.PACK_PIGGY_CRACK_LOOP;
const FULL_ANIMATION = 'Full_Idle';

/** Plays the animation `first` once, and then repeats `then`. Returns false if `first` was interrupted. */
async function playThen(figure: Skeleton | undefined, first: string, then?: string): Promise<boolean> {
  const end = figure?.play(first);
  if (then) figure?.addAnimation(then, true);
  return !['stopped', 'destroyed'].includes((await end) ?? 'missing');
}

/** The large pig in the window and its light. A bought pig breaks after three taps. */
export class BankPig {
  private hitCount = 0;
  private isBusy = false;

  constructor(
    private readonly pig: Skeleton | undefined,
    private readonly light: Skeleton | undefined,
  ) {}

  showIdle(progress: number): void {
    this.hitCount = 0;
    this.isBusy = false;
    this.pig?.setAnimation(progress >= 1 ? FULL_ANIMATION : `Normal${getProgressIdx(progress)}_Idle`, true);
    this.light?.setAnimation('Normal_Idle', true);
  }

  /**
   * Plays the animation with which the pig appears. `isNew` is true for a new pig that is not full, and false for a
   * full one. Returns false if the animation was interrupted.
   */
  async appear(progress: number, isNew: boolean): Promise<boolean> {
    this.showIdle(progress);
    playSound(AudioPath.PACK_PIGGY_JUMP_OUT);
    void playThen(this.light, 'Appear', 'Normal_Idle');
    return isNew ? this.playAnimation('Appear2', this.pig?.animation) : this.playAnimation('Appear', FULL_ANIMATION);
  }

  /** Repeats a sound that invites the player to tap the pig. */
  playInvitation(): void {
    this.hitCount = 0;
    Entry.getManager(AudioManager)?.playLoopAudio(INVITATION_SOUND);
  }

  stopInvitation(): void {
    Entry.getManager(AudioManager)?.stopLoopAudio(INVITATION_SOUND);
  }

  /** Hits the pig, unless it is still appearing or being hit. Returns true if the pig is broken now. */
  async hit(): Promise<boolean> {
    const sound = HIT_SOUNDS[this.hitCount];
    if (this.isBusy || !sound) return false;
    const knock = ++this.hitCount;
    const isLast = knock === HIT_SOUNDS.length;
    playSound(sound);
    if (isLast) this.stopInvitation();
    void playThen(this.light, 'Hit123', 'Hit123_Idle');
    const hasEnded = await this.playAnimation(`Hit${knock}`, isLast ? undefined : `Hit${knock}_Idle`);
    return hasEnded && isLast;
  }

  private async playAnimation(first: string, then: string | undefined): Promise<boolean> {
    this.isBusy = true;
    const hasEnded = await playThen(this.pig, first, then);
    // If another animation has interrupted this one, `isBusy` already has the value for the new animation.
    if (hasEnded) this.isBusy = false;
    return hasEnded;
  }
}
