// Two windows of rankings: the reward for the player's place, and the choice of another group.
import { Skeleton } from '#engine/components/Skeleton';
import { asset, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { press } from './buttons';
import { tapHint } from './marks';
import { icon, picture } from './picture';
import { grid, within } from './place';
import { placeRibbon, prizeStage, slots, tapArea } from './prizes';
import { prize } from './ranks';
import { text, type } from './text';
import { dialog, screen } from './view';

const friend = (npc: string, x: number): NodeDraft =>
  node(`friend_${npc}`, { at: [x, -150], scale: 1.1 }, [
    part(Skeleton, { data: asset('spine', `remote/tasknpcspine-j/${npc}`), defaultAnimation: 'NormalIdle3' }),
  ]);

/**
 * The window with the reward for the player's place in an ended ranking. `guests` are characters beside the chest.
 * `over` is a text above the place. It is visible only for rankings of groups.
 */
export const rankAward = (
  name: string,
  guests: readonly NodeDraft[] = [friend('NPC8', -264), friend('NPC10', 264)],
  over = '',
): NodeDraft =>
  screen(name, { options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false } }, [
    ...prizeStage(1),
    ...guests,
    placeRibbon('day_ranking_sprite', '每日排行', 'day_ranking_label', '2'),
    placeRibbon('group_ranking_sprite', '小组排行', 'group_ranking_label', '5', false),
    node(
      'challenge_over_node',
      { at: [0, 480], active: false },
      [],
      over ? [text('over', over, { ...type.heading, color: color.white, on: 'coral' })] : [],
    ),
    node(
      'prizes',
      { at: [0, -330], scale: 1.2 },
      [],
      [
        ...slots(
          (i) => `awardItem0${i}`,
          (cell, x) => prize(cell, x * 0.75),
        ),
      ],
    ),
    tapHint('点一下收进口袋', [0, -540]),
    tapArea('all_mask'),
  ]);

const HEIGHT = 720;
const at = within(702, HEIGHT);
const BUTTON_SIZE = [112, 128] as const;
const heads = ['rabbit', 'fox', 'bear', 'panda', 'cat', 'dog', 'pig', 'koala', 'lion', 'frog'] as const;

/** The button of one group: its picture and its number. */
const group = (number: number, place: readonly [x: number, y: number]): NodeDraft => {
  const chosen = number === 1;
  const on = picture('selected', 'card-ready', { size: BUTTON_SIZE, active: chosen }, {}, [
    picture('check', 'check', { at: [42, 50], scale: 1.2 }),
  ]);
  const off = picture('unselected', 'card', { size: BUTTON_SIZE, active: !chosen });
  return node(
    `group0${number}`,
    { at: place, size: BUTTON_SIZE },
    [press(), part(SelectNode, { mSelected: on, mUnSelected: off, mIsSelected: chosen })],
    [
      off,
      on,
      icon('head', 70, { at: [0, 18] }, `head/${heads[number - 1] ?? 'rabbit'}`),
      text('group_name', `${number} 组`, { ...type.name, size: 24, color: color.ink7, at: [0, -36], width: 96 }, [
        part(i18nLabel, { i18nKey: 'rank_group', i18nParams: [String(number)] }),
      ]),
    ],
  );
};

const groups = grid(5, 2, BUTTON_SIZE, 10).map((place, i) => group(i + 1, place));

/** The window in which the player can change to another group. `hint` is the text below the groups. */
export const rankGroups = (name: string, hint: string): NodeDraft =>
  dialog(name, { title: '换一组邻居', height: HEIGHT, width: 702, button: { name: 'go_btn', label: '加入' } }, [
    text('words', '一次活动只能换一回，换好就重新排名', { ...type.body, size: 26, at: at(351, 138) }),
    node(
      'selectNode',
      { at: at(351, 334), size: [620, 270] },
      [part(SelectGroup, { mSelectNodes: groups.map((each) => componentOf(each, SelectNode)) })],
      [node('itemsRoot', { size: [620, 270] }, [], groups)],
    ),
    text('hint', hint, { ...type.hint, at: at(351, 506) }),
  ]);
