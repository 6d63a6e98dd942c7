import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { hollow } from '../../../kit/panels';
import { dialog } from '../../../kit/view';

const view = [506, 900] as const;
const words = node('text', { anchor: [0.5, 1], size: [view[0], 820] }, [
  part(RichText, { fontSize: 22, lineHeight: 34, maxWidth: view[0], color: color.ink7 }),
]);
const content = node(
  'content',
  { at: [0, view[1] / 2], anchor: [0.5, 1], size: view },
  [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container })],
  [words],
);

export default dialog(
  'privacy_detail_view',
  { title: '用户协议与隐私政策', height: 1080, options: { viewLayer: ViewLayer.Supreme } },
  [
    hollow('ground', { at: [0, -16], size: [546, 936] }),
    node(
      'ScrollView',
      { at: [0, -16], size: view },
      [part(ScrollView, { content })],
      [node('view', { size: view }, [part(StencilMask)], [content])],
    ),
  ],
);
