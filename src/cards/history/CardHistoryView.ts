/*
 * Cuts the sorted albums of `CardHistoryViewController` into rows of three and names the parts
 * from which each `HistoryRow` is built.
 */
import { registerClass } from '#framework/classes/registry';
import type { CardMatchData } from '../records/CardMatchData';
import { BaseHistoryView } from './BaseHistoryView';
import { type CardHistoryViewController, SEASONS_IN_ROW } from './CardHistoryViewController';
import { HistoryRow, type PartKind } from './HistoryRow';
import {
  MatchGroupDefaultIcon,
  MatchGroupIcon,
  MatchGroupName,
  MatchGroupProgressBar,
  MatchGroupProgressText,
} from './seasonPieces';

/**
 * A row creates and fills its parts in this order. `HistoryRow` pairs covers with placeholders by
 * position, so the `cover` kind needs a `placeholder` kind in the same list.
 */
const PART_KINDS: readonly PartKind<CardMatchData>[] = [
  { container: 'group_progress_bar_container', template: 'match_group_progress_bar', view: MatchGroupProgressBar },
  { container: 'group_icon_container', template: 'match_group_icon', view: MatchGroupIcon, role: 'cover' },
  {
    container: 'group_icon_default_container',
    template: 'match_group_icon_default',
    view: MatchGroupDefaultIcon,
    role: 'placeholder',
  },
  { container: 'group_progress_text_container', template: 'match_group_progress_text', view: MatchGroupProgressText },
  { container: 'group_name_container', template: 'match_group_name', view: MatchGroupName },
];

/** Shows all past seasons, three in each row. */
@registerClass('CardHistoryView')
export class CardHistoryView extends BaseHistoryView<CardMatchData> {
  protected readonly rowHeight = 310;

  protected rows(): readonly (readonly CardMatchData[])[] {
    const history = this.viewController as CardHistoryViewController;
    // Rounds up to keep an incomplete last row: 7 seasons give 3 rows with 3, 3 and 1 albums.
    // Without past seasons there are no rows.
    const count = Math.ceil(history.historyMatchDatas.length / SEASONS_IN_ROW);
    return Array.from({ length: count }, (_, row) => history.cellMatchDatas(row));
  }

  protected createRow(): HistoryRow<CardMatchData> {
    return new HistoryRow(this, 'group_cell', PART_KINDS);
  }
}
