/*
 * Decides which building currencies are visible in the status bar and how far apart the counters
 * stand. The cup page comes first, then the main board with a playable event, then all other
 * pages, and the first match wins. It must run again whenever the page or the event changes,
 * because nothing here listens for that.
 */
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

const isMainBoardOpen = (): boolean =>
  Entry.getManager('TabBarManager')?.currentTabViewController?.topViewController?.viewName === 'BoardView';

/**
 * Shows the currencies that the player can use for building, or earn on the current page. Returns the space between all
 * counters, which is smaller if two such currencies are visible.
 */
export function showBuildCounters(bar: BaseView): number {
  // Set before the branch, so that leaving the cup page also hides its counter.
  bar.setNodeActive('cup_star_layer', inCup());
  if (inCup()) {
    show(bar, false, false);
    write(bar, 'cup_star_label', ResourceType.CupStar);
    return WIDE_SPACING;
  }
  const loverCounter = bar.getNodeWithName('aixin_layer');
  if (isMainBoardOpen() && loverEvent()?.isPlayable) {
    show(bar, true, true);
    // This changes the order in the row, so the branch for the activity room sets the index again.
    loverCounter?.moveToEnd();
    return NARROW_SPACING;
  }
  // Without the controller this is false, and the ordinary star counter is shown.
  const inside = loverEvent()?.inActivityRoom() ?? false;
  show(bar, !inside, inside);
  if (inside && loverCounter) loverCounter.siblingIndex = 2;
  return WIDE_SPACING;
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
