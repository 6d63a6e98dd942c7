// The window in which a friend speaks, one line after another. A line without a friend has the picture of a letter.
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { dimOpacity } from '#framework/constants/style';
import { press } from '../../../kit/buttons';
import { friend, words } from '../../../kit/errands';
import { bubble, chip } from '../../../kit/marks';
import { picture } from '../../../kit/picture';
import { screen } from '../../../kit/view';

const paper = bubble('bg', { width: 702, height: 220 }, [
  picture('stamp', 'mail', { at: [288, 78], scale: 0.8 }),
  words(580, { at: [-20, 4] }),
  chip('go_on', '点击继续', { words: true, at: [246, -107] }),
]);
const speaker = friend({ scale: 1.6, active: false });

export default screen(
  'entrust_dialog_view',
  {
    options: {
      viewAnimation: ViewAnimation.Default,
      maskOpacity: dimOpacity.room,
      hideWhenClickMask: false,
    },
  },
  [
    node(speaker.data.name, speaker.data, [...speaker.parts, part(Widget, { horizontalCenter: 0, bottom: 370 })]),
    node(
      paper.data.name,
      paper.data,
      [...paper.parts, part(Widget, { horizontalCenter: 0, bottom: 180 })],
      paper.children,
    ),
    node('big_btn', { size: [2400, 3200] }, [press()]),
  ],
);
