import { asset, type NodeDraft, node } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { backdrop } from './backdrop';
import { screen } from './view';

const PREFAB_FOLDER = 'gameassets/roomshared-2/prefabs/';
const template = (name: string) => asset('prefab', PREFAB_FOLDER + name);

/**
 * The page of a room. Code adds the room, the prices of its furniture, speech bubbles and the animations of new
 * furniture to the empty nodes.
 */
export const roomScreen = (name: string): NodeDraft =>
  screen(
    name,
    {
      options: { showMask: false, viewLayer: ViewLayer.Root },
      assets: {
        prefabs: ['build_shortcut_button', 'room_think_view', 'room_object_complete_animation'].map(template),
      },
    },
    [backdrop('ground'), node('room_container'), node('think'), node('btns'), node('animation')],
  );
