import { asset, node } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { screen } from '../../kit/view';

const SHARED = 'gameassets/roomshared-2/prefabs/';
const template = (name: string) => asset('prefab', SHARED + name);

/** The room, and what lies over it: its prices, what it thinks, the work on it. */
export default screen(
  'room_view',
  {
    options: { showMask: false, viewLayer: ViewLayer.Root },
    assets: {
      prefabs: ['build_shortcut_button', 'room_think_view', 'room_object_complete_animation'].map(template),
    },
  },
  [node('room_container'), node('think'), node('btns'), node('animation')],
);
