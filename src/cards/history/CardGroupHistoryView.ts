/*
 * Lists past seasons, one per table row, with the groups of a season as the items of its row.
 * `onOpen` stores the seasons, from which `rows` takes the groups and `fill` the name of the
 * season. New rows are built from `PART_KINDS`, and the base class reuses them while the player
 * scrolls.
 */
import { registerClass } from '#framework/classes/registry';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { CardGroupContent } from '../album/groups/CardGroupContent';
import { CardGroupTop } from '../album/groups/CardGroupTop';
import { CardGroupDefaultIcon, CardGroupIcon } from '../album/groups/covers';
import { ScrollCardGroupBase } from '../album/groups/ScrollCardGroupBase';
import {
  CardGroupProgressRewardText,
  CardGroupProgressText,
  CardGroupTextBtnRewardCount,
  CardGroupTextName,
} from '../album/groups/texts';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardMatchData } from '../records/CardMatchData';
import { BaseHistoryView } from './BaseHistoryView';
import { HistoryRow, type PartKind } from './HistoryRow';

/**
 * Each entry names a container in the row, the template for its pieces and the class that controls
 * them. The roles tell `HistoryRow` which piece is the cover and which one is its placeholder. The
 * other pieces have no role.
 */
const PART_KINDS: readonly PartKind<CardGroupData>[] = [
  { container: 'group_content_container', template: 'card_group_content', view: CardGroupContent },
  { container: 'group_icon_container', template: 'card_group_icon', view: CardGroupIcon, role: 'cover' },
  {
    container: 'group_icon_default_container',
    template: 'card_group_icon_default',
    view: CardGroupDefaultIcon,
    role: 'placeholder',
  },
  { container: 'group_top_container', template: 'card_group_top', view: CardGroupTop },
  { container: 'group_name_container', template: 'card_group_name', view: CardGroupTextName },
  {
    container: 'group_btn_reward_container',
    template: 'card_group_btn_reward_count',
    view: CardGroupTextBtnRewardCount,
  },
  { container: 'group_progress_text_container', template: 'card_group_progress_text', view: CardGroupProgressText },
  {
    container: 'group_progress_reward_container',
    template: 'card_group_progress_reward_count',
    view: CardGroupProgressRewardText,
  },
];

/** Shows the groups of past seasons. */
@registerClass('CardGroupHistoryView')
export class CardGroupHistoryView extends BaseHistoryView<CardGroupData> {
  protected readonly rowHeight = 1030;
  private seasons: readonly CardMatchData[] = [];

  override onOpen(seasons: readonly CardMatchData[] = []): void {
    // Must be set before `super.onOpen`, which reloads the table and thereby calls `rows`. In the
    // other order the page would show the seasons of the previous opening.
    this.seasons = seasons;
    super.onOpen();
  }

  protected rows(): readonly (readonly CardGroupData[])[] {
    return this.seasons.map(({ groupDatas }) => groupDatas);
  }

  protected createRow(): HistoryRow<CardGroupData> {
    // The callback adjusts single pieces, not the whole row. It moves the progress bar, or the
    // text if the piece has no bar.
    return new HistoryRow(this, 'card_group_cell', PART_KINDS, (piece) => {
      if (piece instanceof ScrollCardGroupBase) piece.isHistory = true;
      // Centers the progress, because past seasons have no energy reward beside it.
      const progress = piece.boundNode.find('progress_bar') ?? piece.boundNode.find('progress_text');
      if (progress) progress.x = 0;
    });
  }

  protected override fill(row: HistoryRow<CardGroupData>, index: number): void {
    super.fill(row, index);
    // Runs for reused rows too, which still carry the name of another season. For example, the
    // `matchId` "s0001" gives "season_name_s0001".
    const name = row.row.find('match_name')?.getComponent(i18nLabel);
    if (name) name.string = `season_name_${this.seasons[index]?.matchId ?? ''}`;
  }
}
