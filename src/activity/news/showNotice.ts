import { Entry } from '#framework/Entry';
import type {} from './EventNewsViewController';

export interface NoticeContent {
  /** A few words, or their key in the texts. */
  readonly words: string;
  /** The path of a picture. */
  readonly picture?: string;
  /** A skeleton in place of the picture, and what it plays: once, then what it goes on with. */
  readonly figure?: readonly [path: string, plays: string, goesOn?: string];
  readonly sound?: string;
  /** After a moment by itself, without holding up the player; with his tap, over a dim; or when the caller ends it. */
  readonly goes?: 'byItself' | 'withTap' | 'whenTold';
}

export interface ShownNotice {
  /** It shows now, or never will. */
  readonly shown: Promise<void>;
  /** It has gone again, however. */
  readonly gone: Promise<void>;
  /** Sends it away; one that has not come yet stays away. */
  end(): void;
}

const NEVER: ShownNotice = { shown: Promise.resolve(), gone: Promise.resolve(), end: () => undefined };

/** Tells of a great moment of a live event: a frenzy begins, something rare has come, it ran away. One after another. */
export const showNotice = (news: NoticeContent): ShownNotice =>
  Entry.getController('EventNewsViewController')?.tell(news) ?? NEVER;
