import type { News } from '#activity/news/tellNews';
import { AudioPath } from '#framework/generated/AudioPath';

const FOLDER = 'remote/-balloon/news';
const bunch = `${FOLDER}/textures/bunch`;
const naughty = [`${FOLDER}/naughty`, 'idle', 'idle'] as const;

/** What the balloons have to tell over the board. */
export const news = {
  frenzy: {
    words: '气球狂欢开始啦',
    picture: bunch,
    figure: [`${FOLDER}/frenzy`, 'idle'],
    sound: AudioPath.BUTTERFLY_FRENZY,
  },
  frenzyEnds: { words: '狂欢只剩一分钟', picture: bunch },
  naughty: { words: '来了个调皮气球', figure: naughty, sound: AudioPath.BUTTERFLY_SHOW, goes: 'withTap' },
  ranAway: { words: '调皮气球溜走啦', picture: `${FOLDER}/textures/away`, goes: 'whenTold' },
  caught: { words: '抓住调皮气球啦', picture: `${FOLDER}/textures/caught` },
} as const satisfies Readonly<Record<string, News>>;
