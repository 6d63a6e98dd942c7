import { AudioManager } from './AudioManager';
import { Entry } from './Entry';

/** Plays an effect once; silent where the game has no sound. */
export function playSound(path: string): void {
  Entry.getManager(AudioManager)?.playAudio(path);
}
