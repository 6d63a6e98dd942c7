import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { formatAmount } from './counters';

const WIDE_SPACING = 35;
const NARROW_SPACING = 18;

const loverEvent = () => Entry.getController('ChapterActivityController');
const inCup = (): boolean => Entry.getManager('TabBarManager')?.isInCupModule ?? false;

/** Shows the counter of the currency that the current room needs for building. */
export function showBuildCounters(bar: BaseView): void {
  bar.setNodeActive('cup_star_layer', inCup());
  if (!inCup()) {
    showRoomCounters(bar);
    return;
  }
  show(bar, false, false);
  write(bar, 'cup_star_label', ResourceType.CupStar);
}

/**
 * Shows the currencies that are needed for building, except in cups. Returns the space between all counters, which is
 * smaller if two such currencies are visible.
 */
export function spacingFor(bar: BaseView, page: string | undefined): number {
  if (inCup()) return WIDE_SPACING;
  if (page !== 'BoardView') {
    showRoomCounters(bar);
    return WIDE_SPACING;
  }
  const playable = loverEvent()?.isPlayable ?? false;
  show(bar, true, playable);
  if (playable) bar.getNodeWithName('aixin_layer')?.moveToEnd();
  return playable ? NARROW_SPACING : WIDE_SPACING;
}

function showRoomCounters(bar: BaseView): void {
  const inside = loverEvent()?.inActivityRoom() ?? false;
  show(bar, !inside, inside);
  const counter = bar.getNodeWithName('aixin_layer');
  if (inside && counter) counter.siblingIndex = 2;
}

function show(bar: BaseView, star: boolean, lover: boolean): void {
  bar.setNodeActive('star_layer', star);
  bar.setNodeActive('aixin_layer', lover);
  if (lover) write(bar, 'aixin_label', ResourceType.Lover_star);
}

function write(bar: BaseView, name: string, type: ResourceType): void {
  const label = bar.getComponentWithName(name, Label);
  if (label) label.text = formatAmount(PlayerManager.instance?.userResData.getResourceByType(type) ?? 0);
}
