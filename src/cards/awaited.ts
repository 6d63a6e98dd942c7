import type { BaseViewController } from '#framework/views/BaseViewController';

/* Screens of the collection that are still to be written. */

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    /** The curtain before the wish. */
    CardAnimationViewController: BaseViewController & { openCurtainAnimation(done: () => void): void };
    CardDivinationViewController: BaseViewController;
  }
}
