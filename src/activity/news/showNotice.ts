import { Entry } from '#framework/Entry';
import type {} from './EventNewsViewController';

export interface NoticeContent {
  /** Text of the notice, or its text key. */
  readonly textKey: string;
  /** Asset path of a picture. */
  readonly picture?: string;
  /** Path of a skeleton, an animation that is played once (`plays`), and one that is repeated afterwards (`goesOn`). */
  readonly figure?: readonly [path: string, plays: string, goesOn?: string];
  readonly sound?: string;
  /**
   * How the notice closes: by itself (default), after a tap on the dimmed screen, or when the caller calls `end()`. In
   * the last case, it also closes after a while.
   */
  readonly closingMode?: 'byItself' | 'withTap' | 'whenTold';
}

export interface ShownNotice {
  /** Resolves when the notice is visible, or when it was skipped. */
  readonly whenShown: Promise<void>;
  /** Resolves when the notice has closed or was skipped. */
  readonly whenClosed: Promise<void>;
  /** Closes the notice. If it is not visible yet, it is skipped. */
  end(): void;
}

const SKIPPED_NOTICE: ShownNotice = {
  whenShown: Promise.resolve(),
  whenClosed: Promise.resolve(),
  end: () => undefined,
};

/** Shows a notice as soon as all earlier notices have closed. */
export const showNotice = (notice: NoticeContent): ShownNotice =>
  Entry.getController('EventNewsViewController')?.showNotice(notice) ?? SKIPPED_NOTICE;
