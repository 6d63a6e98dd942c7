import type { News } from '#activity/news/tellNews';
import { AudioPath } from '#framework/generated/AudioPath';

const FOLDER = 'remote/-butterfly/news';
const picture = `${FOLDER}/textures/swarm`;

/** What the butterflies have to tell over the board. */
export const news = {
  frenzy: { words: '蝴蝶漫天飞', picture, figure: [`${FOLDER}/frenzy`, 'Torrent'], sound: AudioPath.BUTTERFLY_FRENZY },
  frenzyEnds: { words: '蝴蝶快要飞走啦', picture },
  colourful: {
    words: '飞来一只彩蝶',
    figure: [`${FOLDER}/colourful`, 'ShowUp', 'Idle'],
    sound: AudioPath.BUTTERFLY_SHOW,
    goes: 'withTap',
  },
} as const satisfies Readonly<Record<string, News>>;
