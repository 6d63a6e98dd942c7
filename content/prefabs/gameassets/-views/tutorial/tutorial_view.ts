import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { Drawing } from '#engine/components/Drawing';
import { Opacity } from '#engine/components/Opacity';
import { RichText } from '#engine/components/RichText';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { bubble, chip } from '../../../kit/marks';
import { picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const size = [750, 1334] as const;
const filling = () => part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always });

/** Outlines around the highlighted areas. The first node is half-transparent, to soften the edges. */
const ring = (name: string, shade: number): readonly NodeDraft[] => [
  node(`${name}_soft`, { size }, [part(Drawing, { shapes: [], color: shade, alpha: 0.45 })]),
  node(name, { size }, [part(Drawing, { shapes: [], color: shade })]),
];

/**
 * The dark layer over the screen, and the outlines of the highlighted areas. The areas are cut out of both, so that the
 * player sees what is behind.
 */
const stencil = node(
  'stencil',
  { size },
  [part(StencilMask, { shapes: [], inverted: true }), part(Opacity), filling()],
  [
    node('overlay', { size }, [sprite('white', { size }, { tint: color.dim }), part(Opacity), filling()]),
    ...ring('rim_outer', color.white),
    ...ring('rim', color.mark),
    ...ring('rim_inner', color.white),
  ],
);

/** The text in the speech bubble. When the text appears, it grows from its left edge. */
const words = node(
  'dialog',
  { at: [-286, 0] },
  [],
  [
    node('text', { anchor: [0, 0.5], size: [572, 110] }, [
      part(RichText, { fontSize: 32, lineHeight: 48, maxWidth: 572, color: color.ink9 }),
      part(i18nRichText),
    ]),
  ],
);

const tag = { at: [10, 76], size: [112, 52] } as const;
const speaker = node(
  'tag',
  tag,
  [sprite('tag', tag)],
  [text('speaker', '糯米', { ...type.name, size: 24, on: 'coral', at: [0, 4], width: 88 }, [part(i18nLabel)])],
);

/** x position of the speaker. When the speaker and the bubble appear, they grow from this point. */
const SPEAKER_X = -187;
/** The character who speaks, and the speech bubble in front. */
const npc = node(
  'npc',
  { active: false },
  [],
  [
    node(
      'stand',
      { at: [SPEAKER_X, -11], scale: 1.55 },
      [],
      [
        node('role', {}, [
          part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
        ]),
      ],
    ),
    node(
      'paper',
      { at: [SPEAKER_X, 0] },
      [],
      [bubble('sheet', { at: [-SPEAKER_X, 0], width: 654, height: 146 }, [speaker])],
    ),
    words,
    // The hint "tap to continue", on the lower edge of the speech bubble.
    chip('go_on', '点击继续', { words: true, at: [222, -70], active: false }),
    node('image', { active: false }, [part(Sprite)]),
  ],
);

/** The hand that shows where to tap or drag. */
const hand = node(
  'hand',
  { active: false },
  [part(Opacity)],
  [
    node('hand_icon', { at: [20, -20] }, [
      part(Skeleton, { data: asset('spine', 'gameassets/-views/tutorial/spine/finger'), defaultAnimation: 'stay' }),
    ]),
  ],
);

/**
 * A hint in a speech bubble without a speaker. Its origin is the end of the bubble's tail. Code moves the bubble
 * sideways to keep it on the screen.
 */
const prompt = node(
  'prompt',
  { active: false },
  [],
  [
    bubble('prompt_paper', { width: 420, at: [0, 51] }, [
      text('prompt_text', '', { ...type.body, color: color.ink9, size: 26, at: [0, 3] }, [part(i18nLabel)]),
    ]),
    picture('prompt_tail', 'tail', { at: [0, 15] }),
  ],
);

export default screen(
  'tutorial_view',
  {
    options: {
      showMask: false,
      hideWhenClickMask: false,
      destroyWhenClose: true,
      viewAnimation: ViewAnimation.Default,
      viewLayer: ViewLayer.Guide,
    },
  },
  [
    node('touch', { size }, [part(TouchEventHandler), filling()]),
    stencil,
    npc,
    picture('arrow', 'tail', { active: false }),
    prompt,
    hand,
  ],
);
