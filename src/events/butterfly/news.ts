import type { NoticeContent } from '#activity/news/showNotice';
import { AudioPath } from '#framework/generated/AudioPath';

const FOLDER = 'remote/-butterfly/news';
const picture = `${FOLDER}/textures/swarm`;

/** The notices of the butterfly event: short messages on the screen, for example when a frenzy begins. */
export const news = {
  frenzy: {
    textKey: 'butterfly_news_frenzy',
    picture,
    figure: [`${FOLDER}/frenzy`, 'Torrent'],
    sound: AudioPath.BUTTERFLY_FRENZY,
  },
  frenzyEnds: { textKey: 'butterfly_news_frenzy_ends', picture },
  colourful: {
    textKey: 'butterfly_news_colourful',
    figure: [`${FOLDER}/colourful`, 'ShowUp', 'Idle'],
    sound: AudioPath.BUTTERFLY_SHOW,
    closingMode: 'withTap',
  },
} as const satisfies Readonly<Record<string, NoticeContent>>;
