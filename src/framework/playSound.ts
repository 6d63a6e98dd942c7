import { AudioManager } from './AudioManager';
import { Entry } from './Entry';

/** Plays an effect once, higher or lower by `rate`; silent where the game has no sound. */
export function playSound(path: string, rate?: number): void {
  Entry.getManager(AudioManager)?.playAudio(path, 1, rate);
}
