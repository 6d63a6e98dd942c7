/*
 * Each part is created by a `HistoryRow`, bound to its node and then given an album, or undefined
 * if the row has fewer seasons than parts. Bar, text and name fill themselves in `updateView` from
 * the current item. Cover and placeholder override `setData` as well, because the picture arrives
 * later than the rest and a reused row must not show the picture of another season.
 */
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { LayerView } from '../album/list/LayerView';
import { clearPicture, showSeasonCover } from '../art/cardPictures';
import { sum } from '../records/CardGroupData';
import type { CardMatchData } from '../records/CardMatchData';

/* This file contains the parts that show a past season on the history page: cover, name and progress. */

const countOwned = ({ groupDatas }: CardMatchData): number => sum(groupDatas, (group) => group.validCardCount);
const countAll = ({ groupDatas }: CardMatchData): number => sum(groupDatas, (group) => group.totalCardCount);

/**
 * Fixes the item type to the album of a season, so that a part names only its prefab.
 */
abstract class ScrollMatchGroupBase<Template extends keyof PrefabNodes> extends LayerView<CardMatchData, Template> {
  get cardMatchData(): CardMatchData | undefined {
    return this.item;
  }
}

/** Background and progress bar of a season. A tap opens the groups of the season. */
@registerClass('MatchGroupProgressBar')
export class MatchGroupProgressBar extends ScrollMatchGroupBase<'remote/-card/history/prefab/match_group_progress_bar'> {
  override onInit(): void {
    // The item is read at the time of the tap, so a reused row opens the season that it shows now.
    this.addClickEventListenerByName('click_btn', () => {
      if (this.item) Entry.getController('CardGroupHistoryViewController')?.showView([this.item]);
    });
  }

  override updateView(): void {
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    // Owning 27 of 36 cards gives 0.75. The minimum of 1 avoids a division by zero for a season
    // without cards, which gives 0.
    if (bar && this.item) bar.progress = countOwned(this.item) / Math.max(1, countAll(this.item));
  }
}

/** Cover of a season. `showCover` loads it. */
@registerClass('MatchGroupIcon')
export class MatchGroupIcon extends ScrollMatchGroupBase<'remote/-card/history/prefab/match_group_icon'> {
  override setData(season: CardMatchData | undefined): void {
    // Must run before the new item is stored. `showCover` takes an existing frame as the finished
    // cover, so a leftover picture would stay on the wrong season. The same season keeps its
    // picture.
    if (season !== this.item) this.onClear();
    this.item = season;
    if (season) this.show();
    else this.hide();
  }

  override updateView(): void {}

  /** Resolves with true when the cover is visible. */
  async showCover(): Promise<boolean> {
    const { item: season, icon } = this;
    // Atlas 0 is a valid result, so the check below compares with undefined instead of testing for
    // a falsy value.
    const row = season && Entry.getController('CardHistoryViewController')?.getMatchCellIndex(season);
    if (row === undefined) return false;
    return icon?.spriteFrame !== undefined || showSeasonCover(icon, row, season?.matchId ?? '');
  }

  /**
   * Also called when the row is recycled. The item stays, so `showCover` can still find the
   * season.
   */
  override onClear(): void {
    clearPicture(this.icon);
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }
}

/** Placeholder that is visible until the cover is loaded. */
@registerClass('MatchGroupDefaultIcon')
export class MatchGroupDefaultIcon extends ScrollMatchGroupBase<'remote/-card/history/prefab/match_group_icon_default'> {
  override setData(season: CardMatchData | undefined): void {
    this.item = season;
    // Runs for the same season too, because `updateView` may have hidden the picture since the
    // last call.
    this.setNodeActive('icon', true);
    if (season) this.show();
    else this.hide();
  }

  /**
   * An update hides the picture instead of filling it. `setData` makes it visible again.
   */
  override updateView(): void {
    this.setNodeActive('icon', false);
  }
}

@registerClass('MatchGroupProgressText')
export class MatchGroupProgressText extends ScrollMatchGroupBase<'remote/-card/history/prefab/match_group_progress_text'> {
  override updateView(): void {
    if (this.item) this.setText('progress_text', `${countOwned(this.item)}/${countAll(this.item)}`);
  }
}

@registerClass('MatchGroupName')
export class MatchGroupName extends ScrollMatchGroupBase<'remote/-card/history/prefab/match_group_name'> {
  override updateView(): void {
    const name = this.getComponentWithName('name', i18nLabel);
    // Builds a text key from the season id: s0002 gives season_name_s0002.
    if (name && this.item) name.string = `season_name_${this.item.matchId}`;
  }
}
