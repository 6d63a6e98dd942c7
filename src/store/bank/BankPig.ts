import type { Skeleton } from '#engine/components/Skeleton';
import { AudioManager } from '#framework/AudioManager';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { getProgressIdx } from './savings';

const KNOCKS = [
  AudioPath.PACK_PIGGY_CRACK_TAP_1,
  AudioPath.PACK_PIGGY_CRACK_TAP_2,
  AudioPath.PACK_PIGGY_CRACK_TAP_3,
] as const;
const TREMBLES = AudioPath.PACK_PIGGY_CRACK_LOOP;
const FULL = 'Full_Idle';

/** Plays one animation, then another for ever. True when the first came to its end, also when there is none. */
async function playThen(figure: Skeleton | undefined, first: string, then?: string): Promise<boolean> {
  const end = figure?.play(first);
  if (then) figure?.addAnimation(then, true);
  return !['stopped', 'destroyed'].includes((await end) ?? 'missing');
}

/** The pig of the bank's window, and the light behind it. A bought one gives way at the third knock. */
export class BankPig {
  private knocks = 0;
  private isBusy = false;

  constructor(
    private readonly pig: Skeleton | undefined,
    private readonly light: Skeleton | undefined,
  ) {}

  /** It stands there as full as it is. */
  rest(progress: number): void {
    this.knocks = 0;
    this.isBusy = false;
    this.pig?.setAnimation(progress >= 1 ? FULL : `Normal${getProgressIdx(progress)}_Idle`, true);
    this.light?.setAnimation('Normal_Idle', true);
  }

  /** A full one jumps in, a new one pops up. True when it has arrived. */
  async arrive(progress: number, isNew: boolean): Promise<boolean> {
    this.rest(progress);
    playSound(AudioPath.PACK_PIGGY_JUMP_OUT);
    void playThen(this.light, 'Appear', 'Normal_Idle');
    return isNew ? this.move('Appear2', this.pig?.animation) : this.move('Appear', FULL);
  }

  /** It can be knocked at, and says so. */
  tremble(): void {
    this.knocks = 0;
    Entry.getManager(AudioManager)?.playLoopAudio(TREMBLES);
  }

  calm(): void {
    Entry.getManager(AudioManager)?.stopLoopAudio(TREMBLES);
  }

  /** True when it has given way. A knock during the last one's echo is none. */
  async knock(): Promise<boolean> {
    const sound = KNOCKS[this.knocks];
    if (this.isBusy || !sound) return false;
    const knock = ++this.knocks;
    const isLast = knock === KNOCKS.length;
    playSound(sound);
    if (isLast) this.calm();
    void playThen(this.light, 'Hit123', 'Hit123_Idle');
    const hasEnded = await this.move(`Hit${knock}`, isLast ? undefined : `Hit${knock}_Idle`);
    return hasEnded && isLast;
  }

  private async move(first: string, then: string | undefined): Promise<boolean> {
    this.isBusy = true;
    const hasEnded = await playThen(this.pig, first, then);
    // Whatever stopped it goes on.
    if (hasEnded) this.isBusy = false;
    return hasEnded;
  }
}
