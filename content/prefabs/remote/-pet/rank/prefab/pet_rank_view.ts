import { asset } from '#engine/prefab/builder';
import { cat, fish } from '../../../../kit/hungryCat';
import { bubble } from '../../../../kit/marks';
import { rankScreen } from '../../../../kit/ranks';
import { text, type } from '../../../../kit/text';

const FOLDER = 'remote/-pet/rank/prefab';
const says = (name: string, words: string, active = true) =>
  bubble(name, { width: 208, height: 52, at: [-218, 210], tail: -10, active }, [
    text('words', words, { ...type.least, width: 190 }),
  ]);

export default rankScreen('pet_rank_view', {
  title: '喂猫排行',
  points: fish,
  row: `${FOLDER}/pet_rank_item`,
  host: [
    cat('cat', 'RightIconIdle', { at: [-290, -36], scale: 0.62 }),
    says('desc_sprite', '喂得多，名次高'),
    says('activity_end', '吃饱啦，等领奖', false),
  ],
  assets: { prefabs: [asset('prefab', `${FOLDER}/avatar`)] },
});
