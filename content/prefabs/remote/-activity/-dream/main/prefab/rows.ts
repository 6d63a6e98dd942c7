import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { press } from '../../../../../kit/buttons';

const art = artOf('remote/-activity/-dream/main/textures/dream');

/** The picture of a reward on the path. Code sets the picture. */
const gift = (name: string) =>
  node(name, {}, [], [node('picture', { at: [0, 20], anchor: [0.5, 0], size: [84, 84] }, [part(Sprite)])]);

/** The parts of a reward on the path. Each part has its own layer, so that equal pictures are drawn together. */
export default {
  base: art.picture('dream_node_base', 'pedestal', { size: [184, 86] }),
  light: node('dream_node_light', {}, [], [art.picture('shine', 'light', { at: [0, 62] })]),
  icon: gift('dream_node_icon'),
  item: gift('dream_node_item'),
  click_btn: node('dream_node_click_btn', { size: [150, 170] }, [press()]),
};
