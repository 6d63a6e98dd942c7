import { SafeArea } from '#engine/components/SafeArea';
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { closeButton } from '../../kit/buttons';
import { screen } from '../../kit/view';

const close = closeButton({ at: [323, 585] });

/** Shows a finished room again. */
export default screen(
  'complete_room_view',
  { options: { maskOpacity: 255, hideWhenClickMask: false, destroyWhenClose: true, viewLayer: ViewLayer.Popup } },
  [
    node('room_container'),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [node(close.data.name, close.data, [...close.parts, part(Widget, { right: 12, top: 42 })], close.children)],
    ),
  ],
);
