// A window in which the player gets energy for diamonds or for a rewarded video. It also switches double energy on and
// off.
import { RedDotType } from '#common/redDots/RedDotType';
import { Label } from '#engine/components/Label';
import { PageView } from '#engine/components/PageView';
import { RichText } from '#engine/components/RichText';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { QXButton } from '#framework/widgets/QXButton';
import { ZNLoopList } from '#framework/widgets/ZNLoopList';
import { AdButton } from '#platform/ad/AdButton';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { SetSwitch } from '#shell/settings/SetSwitch';
import { PlusPowerGiftItem } from '#store/energy/PlusPowerGiftItem';
import { button, helpButton, pay, press, priceButton, touch } from './buttons';
import { lowered } from './cardPage';
import { find } from './find';
import { bubble, dotFor, tag } from './marks';
import { hollow } from './panels';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { within } from './place';
import { crossedOut, sheetPicture } from './store';
import { text, type } from './text';
import { dialog } from './view';

export const OFFERS = 'remote/-views/power/textures/offers';
const OFFER_SIZE = [560, 190] as const;

export interface Offer {
  readonly ground: AtlasFrames[typeof OFFERS];
  readonly title: string;
  readonly words?: string;
  readonly price: string;
  readonly old?: string;
  readonly rewards?: readonly (readonly [shown: Frame, amount: string])[];
  readonly left?: string;
  readonly renew?: boolean;
}

/** One offer below the window. */
export function offerStrip(name: string, offer: Offer, place: NodeProps = {}): NodeDraft {
  const { ground, title, words = '', price, old, rewards = [], left, renew = false } = offer;
  const at = within(...OFFER_SIZE);
  const cells = [0, 1, 2].map((i) => {
    const [shown, amount] = rewards[i] ?? ['gift', ''];
    return node(
      `reward_cell_${i}`,
      { size: [64, 64], active: i < rewards.length },
      [],
      [icon('icon', 60, { at: [0, 4] }, shown), text('value', amount, { ...type.amount, size: 22, at: [0, -24] })],
    );
  });
  const children = [
    sheetPicture('bg', OFFERS, ground, { size: OFFER_SIZE }),
    text('title', title, { ...type.heading, align: 'left', at: at(212, 42), width: 220 }),
    inline('plusGiftNode', 4, { at: at(212, 104), anchor: [0, 0.5], active: rewards.length > 0 }, cells),
    node('weeklyPassDes', { at: at(212, 70), anchor: [0, 1], size: [190, 70] }, [
      part(RichText, { text: words, fontSize: 22, maxWidth: 184, color: color.ink7 }),
    ]),
    tag('renew', '续费', { width: 92, at: at(500, 24), active: renew }),
    text('costValue', left ?? '', {
      ...type.number,
      size: 22,
      color: color.ink7,
      at: at(384, 44),
      active: Boolean(left),
    }),
    node('org', { at: at(472, 64) }, [], [crossedOut('oriprice', old ?? '￥12', { size: 28, active: Boolean(old) })]),
    priceButton('buyBtn', price, { width: 150, labelName: 'price', at: at(472, 124) }),
    button('waitBtn', '售罄', { color: 'grey', width: 150, at: at(472, 124), active: false }),
  ];
  const made = node(name, { ...place, size: OFFER_SIZE }, [], children);
  const label = (which: string) => componentOf(find(made, which), Label);
  const fields = {
    oriprice: label('oriprice'),
    price: label('price'),
    bg: componentOf(find(made, 'bg'), Sprite),
    plusGiftNode: find(made, 'plusGiftNode'),
    waitBtn: find(made, 'waitBtn'),
    buyBtn: componentOf(find(made, 'buyBtn'), QXButton),
    costValue: label('costValue'),
    weeklyPassDes: componentOf(find(made, 'weeklyPassDes'), RichText),
    renew: find(made, 'renew'),
    title: label('title'),
  };
  return node(made.data.name, made.data, [part(PlusPowerGiftItem, fields)], children);
}

/** A carousel of the offers. The dots below it show which offer is visible. */
function offers(place: NodeProps, strips: readonly NodeDraft[]): NodeDraft {
  const width = OFFER_SIZE[0] + 20;
  const content = node(
    'content',
    { size: [width * 3, OFFER_SIZE[1]], anchor: [0, 0.5], at: [-width / 2, 0] },
    [],
    [0, 1, 2].map((i) => node(`page_${i + 1}`, { size: [width, OFFER_SIZE[1]] }, [], strips[i] ? [strips[i]] : [])),
  );
  const view = node('view', { size: [width, OFFER_SIZE[1]] }, [part(StencilMask)], [content]);
  const dots = inline(
    'pointLayout',
    12,
    { at: [0, -OFFER_SIZE[1] / 2 - 22] },
    [0, 1, 2, 3].map((i) =>
      node(
        `point_${i + 1}`,
        { size: [16, 16] },
        [sprite('disc', { size: [16, 16] }, { tint: color.ink5 })],
        [picture('chosen', 'disc', { size: [16, 16], active: i === 0 }, { tint: color.gold3 })],
      ),
    ),
  );
  return node(
    'tili_bg01',
    { ...place, size: [width, OFFER_SIZE[1]] },
    [part(PageView, { content }), part(ZNLoopList, { pointNode: dots })],
    [view, dots],
  );
}

const HEIGHT = 720;
const at = within(630, HEIGHT);
const CARD_SIZE = [256, 384] as const;

/** The content of the window for one kind of energy. */
interface Look {
  readonly title: string;
  readonly icon: Frame;
  readonly double: string;
  readonly spot: RewardAdSpot;
  readonly redDot: RedDotType;
  /** Amounts of energy for diamonds and for a rewarded video. */
  readonly amounts: readonly [diamonds: string, video: string];
}

const ENERGY: Look = {
  title: '补充体力',
  icon: 'res_1',
  double: '双倍体力',
  spot: RewardAdSpot.VideoGetPower,
  redDot: RedDotType.FreePower,
  amounts: ['×100', '×20'],
};

/**
 * The window for one kind of energy. Offers and the bonus of the weekly pass exist only for the main board's energy
 * (`ENERGY`).
 */
export function energyWindow(name: string, strips: readonly NodeDraft[] = [], look = ENERGY): NodeDraft {
  const isMain = look === ENERGY;
  const price = priceButton('price', '10', { width: 208, icon: 'res_2', color: 'blue', labelName: 'price_label' });
  const free = button('free', '免费', { width: 208, active: false });
  const off = picture('close_show', 'switch-off');
  const on = picture('open_show', 'switch-on', { active: false });
  const withoutButton = (made: NodeDraft) => node(made.data.name, made.data, made.parts.slice(0, 1), made.children);
  const watch = button('video_btn', '观看', {
    width: 208,
    icon: 'icon_video',
    iconName: 'icon_ad',
    labelName: 'watch',
    at: [0, -124],
  });
  const video = node(
    watch.data.name,
    watch.data,
    [...watch.parts.slice(0, 1), part(AdButton, { scaleR: 0.94, spot: look.spot, adIocn: find(watch, 'icon_ad') })],
    watch.children,
  );
  const pressable = (made: NodeDraft) =>
    node(made.data.name, { ...touch, ...made.data }, [...made.parts, press()], made.children);
  const bolt = (amount: string, value: string) => [
    picture('glow', 'glow', { at: [0, 70], size: [300, 250] }),
    icon('bolt', 140, { at: [0, 82] }, look.icon),
    text(value, amount, { ...type.amount, size: 48, at: [0, 0] }),
  ];
  return lowered(
    dialog(
      name,
      {
        title: look.title,
        height: HEIGHT,
        hasStatusBar: true,
        ...(isMain && {
          assets: {
            prefabs: [asset('prefab', 'remote/-views/power/gift_item_box')],
            atlas: [asset('spriteAtlas', OFFERS)],
          },
        }),
      },
      [
        hollow('diamond_card', { at: at(177, 288), size: CARD_SIZE }, [
          ...bolt(look.amounts[0], 'diamond_value'),
          text('note', '不限次数', { ...type.hint, at: [0, -52] }),
          node(
            'diamond_btn',
            { ...touch, at: [0, -124], size: [208, 84] },
            [pay()],
            [withoutButton(price), withoutButton(free)],
          ),
        ]),
        hollow('video_card', { at: at(453, 288), size: CARD_SIZE }, [
          ...bolt(look.amounts[1], 'video_value'),
          text('count_label', '剩余:6', { ...type.hint, at: [0, -52] }),
          video,
          node('red', { at: [96, -92] }, [], [dotFor([look.redDot], 'red_dot')]),
          ...(isMain ? (['week_label01', 'week_label02'] as const) : []).map((which, i) =>
            pressable(
              bubble(which, { width: 132, height: 60, tail: -24, at: [76, 172], active: i === 0 }, [
                text('week_words', i ? '周卡 +5' : '周卡加 5', {
                  ...type.name,
                  size: 22,
                  color: color.coral7,
                  at: [0, 3],
                }),
              ]),
            ),
          ),
        ]),
        hollow('double_bet', { at: at(315, 584), size: [534, 104] }, [
          pressable(icon('tili_double', 72, { at: [-208, 0] }, isMain ? 'energies' : look.icon)),
          text('double_label', look.double, { ...type.name, align: 'left', at: [-152, 0] }),
          helpButton('question', { at: [2, 0], side: 44 }),
          node(
            'double_switch',
            { ...touch, at: [194, 0], size: [104, 56] },
            [press(), part(SetSwitch, { close_show: off, open_show: on })],
            [off, on],
          ),
        ]),
        ...(isMain ? [offers({ at: at(315, HEIGHT + 130) }, strips)] : []),
      ],
    ),
    isMain ? -110 : 0,
  );
}
