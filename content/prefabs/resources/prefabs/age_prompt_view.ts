import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { AlignMode, Widget } from '#engine/components/Widget';
import { componentOf, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { AgePromptView } from '#launcher/AgePromptView';
import { closeButton } from '../../kit/buttons';
import { find } from '../../kit/find';
import { scroll } from '../../kit/lists';
import { panel, ribbon } from '../../kit/panels';
import { sprite } from '../../kit/picture';
import { text, type } from '../../kit/text';

const size = [750, 1334] as const;
const fill = { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always } as const;

const mask = node('mask', { size }, [
  sprite('white', { size }, { tint: color.dim }),
  part(Opacity, { opacity: dimOpacity.popup }),
  part(Button),
  part(BlockInput),
  part(Widget, fill),
]);
const WIDTH = 534;
const words = text('content_label', '', {
  ...type.body,
  width: WIDTH,
  wraps: true,
  align: 'left',
  at: [-WIDTH / 2, 0],
});
const list = scroll('scroll', { size: [WIDTH, 680], at: [0, -26] }, [words]);
const close = closeButton({ at: [289, 387] });

export default node(
  'age_prompt_view',
  { size },
  [
    part(AgePromptView, {
      layout: componentOf(find(list, 'content'), Layout),
      contentLabel: componentOf(words, Label),
      closeButton: componentOf(close, Button),
      maskButton: componentOf(mask, Button),
    }),
    part(Widget, fill),
  ],
  [mask, panel('panel', { size: [630, 820] }, [list]), ribbon('title', '适龄提示说明', { at: [0, 415] }), close],
);
