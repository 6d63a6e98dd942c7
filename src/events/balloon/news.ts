/*
 * Static data for `showNotice()`: each entry joins a text key with a picture, a figure or both,
 * and some add a sound or a closing mode. `satisfies` checks every entry against `NoticeContent`,
 * while `as const` keeps the literal types. `ranAway` closes `whenTold`, so `showBalloons.ts` ends
 * that notice itself.
 */
import type { NoticeContent } from '#activity/news/showNotice';
import { AudioPath } from '#framework/generated/AudioPath';

const FOLDER = 'remote/-balloon/news';
const bunch = `${FOLDER}/textures/bunch`;
const naughty = [`${FOLDER}/naughty`, 'idle', 'idle'] as const;

/** The notices of the balloon event: short messages on the screen, for example when a frenzy begins. */
export const news = {
  frenzy: {
    textKey: 'balloon_news_frenzy',
    picture: bunch,
    figure: [`${FOLDER}/frenzy`, 'idle'],
    sound: AudioPath.BUTTERFLY_FRENZY,
  },
  frenzyEnds: { textKey: 'balloon_news_frenzy_ends', picture: bunch },
  naughty: {
    textKey: 'balloon_news_naughty',
    figure: naughty,
    sound: AudioPath.BUTTERFLY_SHOW,
    closingMode: 'withTap',
  },
  ranAway: { textKey: 'balloon_news_ran_away', picture: `${FOLDER}/textures/away`, closingMode: 'whenTold' },
  caught: { textKey: 'balloon_news_caught', picture: `${FOLDER}/textures/caught` },
} as const satisfies Readonly<Record<string, NoticeContent>>;
