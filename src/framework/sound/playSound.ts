import { Entry } from '../Entry';
import { AudioManager } from './AudioManager';

/** Plays a sound effect once. `rate` changes its pitch (see `pitch`). */
export function playSound(path: string, rate?: number): void {
  Entry.getManager(AudioManager)?.playAudio(path, 1, rate);
}
