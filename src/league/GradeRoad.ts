/*
 * Fills the league's road view from a grade, the player's place and the group's entries. The grade
 * is first limited to a valid one, and the zones and texts are then derived from it and the place.
 * The entries serve only to work out how many stars the player still needs. Nothing is remembered
 * between calls, so showing new data overwrites the old state of the view.
 */
import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { color } from '#framework/constants/style';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import type { RankEntry } from '#schema/pb';
import { countPlaces, LAST_GRADE, nameOfGrade, validGrade, Zone, zoneOf } from './grades';
import { GROUP_SIZE, placeX, zoneArea } from './road';

/**
 * The order matters: `showZones` gives out places from 1 upwards while it goes through this list.
 */
const ZONES = [
  { zone: Zone.Up, name: 'up' },
  { zone: Zone.Keep, name: 'keep' },
  { zone: Zone.Down, name: 'down' },
] as const;
const ARROW_OFFSET = 22;

/**
 * Shows the 12 places of the player's group on a line. Areas mark the places whose players rise, stay or fall at the
 * end of the week.
 */
export class GradeRoad {
  constructor(private readonly view: BaseView) {}

  /**
   * `place` is 0 if the player is not in the list. `isOver` is true for the results of last week. The text then
   * contains no next goal.
   */
  show(grade: number, place: number, group: readonly RankEntry[], isOver: boolean): void {
    const { view } = this;
    const now = validGrade(grade);
    // At the last grade this equals `now`, and the second stage is hidden below.
    const next = Math.min(LAST_GRADE, now + 1);
    view.setText('stage1Label', nameOfGrade(now));
    view.setText('stage2Label', nameOfGrade(next));
    this.setPicture('medal', `grade_${now}`);
    this.setPicture('next_medal', `grade_${next}`);
    view.setNodeActive('stage02', now < LAST_GRADE);
    view.setText('goal_label', isOver ? resultText(now, place) : nextGoal(now, place, group));
    const bar = view.getComponentWithName('progress', ProgressBar);
    // With 12 places, place 1 fills the bar, place 4 gives 8 / 11 and place 12 gives 0. Without
    // the check, place 0 would give 12 / 11, which is more than a full bar.
    if (bar) bar.progress = place ? (GROUP_SIZE - place) / (GROUP_SIZE - 1) : 0;
    this.showZones(now, place);
    this.showPlayers(place);
  }

  /**
   * Lays the zones side by side. If a grade had 3, 6 and 3 places, the areas would cover 1 to 3, 4
   * to 9 and 10 to 12. A zone without places is hidden and moves the next one by nothing.
   */
  private showZones(grade: number, place: number): void {
    const { view } = this;
    const own = zoneOf(grade, place);
    let first = 1;
    for (const { zone, name } of ZONES) {
      const places = countPlaces(grade, zone);
      const { x, width } = zoneArea(first, first + places - 1);
      // Must stay before the `continue` below, or a missing label would shift the areas that
      // follow.
      first += places;
      view.setNodeActive(`${name}Root`, places > 0);
      const ground = view.getNodeWithName(`${name}_bar`);
      if (ground) Object.assign(ground, { x, width });
      const label = view.getComponentWithName(`${name}_label`, Label);
      const arrow = view.getNodeWithName(`${name}_arrow`);
      if (!label || !arrow) continue;
      const isOwn = zone === own;
      // The label of the player's own zone moves 18 to the right, which makes room for the arrow
      // on its left.
      label.node.x = x + (isOwn ? ARROW_OFFSET - 4 : 0);
      label.color = isOwn ? color.ink9 : color.ink5;
      arrow.x = x - ARROW_OFFSET;
      arrow.active = isOwn;
    }
  }

  /**
   * Sets picture, scale and position of each figure, also of those that are not the player, so
   * that a figure marked by an earlier call turns back. With place 0 no figure is marked.
   */
  private showPlayers(place: number): void {
    for (let each = 1; each <= GROUP_SIZE; each++) {
      const figure = this.view.getNodeWithName(`human${each}`);
      if (!figure) continue;
      const isMe = each === place;
      this.setPicture(`human${each}`, isMe ? 'icon_message2' : 'icon_message1');
      figure.scale = isMe ? 1.2 : 1;
      figure.position = { x: placeX(each), y: isMe ? 4 : 0 };
      // Puts the enlarged figure after its siblings, so that its neighbours do not cover it.
      if (isMe) figure.moveToEnd();
    }
  }

  private setPicture(name: string, frame: string): void {
    const sprite = this.view.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.view.getSpriteFrameWithName(frame);
  }
}

function resultText(grade: number, place: number): string {
  const zone = zoneOf(grade, place);
  if (zone === undefined) return i18nManager.getLabel('league_new_week');
  if (zone === Zone.Keep) return i18nManager.getLabel('league_week_kept');
  return i18nManager.getLabel(zone === Zone.Up ? 'league_week_rose' : 'league_week_fell');
}

/** Returns the text with the player's next goal, such as the number of stars that they need for a better zone. */
export function nextGoal(grade: number, place: number, group: readonly Pick<RankEntry, 'rankId' | 'value'>[]): string {
  const own = zoneOf(grade, place);
  if (!own) return i18nManager.getLabel('league_goal_begin');
  if (own === Zone.Up) return i18nManager.getLabel('league_goal_hold');
  // Relies on the numbers of `Zone` running from best to worst: one less than Down is Keep, and
  // one less than Keep is Up.
  const better = own - 1;
  // The last place of the better zone. With 3 places in Up and 6 in Keep, a player in Down has to
  // reach place 9, and a player in Keep place 3.
  const last = countPlaces(grade, Zone.Up) + (better === Zone.Keep ? countPlaces(grade, Zone.Keep) : 0);
  // No place lies in a better zone, so there is no number of stars to name.
  if (!last) return i18nManager.getLabel('league_goal_top');
  const valueAt = (rank: number) => group.find(({ rankId }) => rankId === rank)?.value ?? 0;
  // One star more than the player at that place, because equal stars would not overtake. With 50
  // stars there and 42 for the player, the result is 9. A place without an entry counts as 0
  // stars.
  const stars = valueAt(last) - valueAt(place) + 1;
  return i18nManager.getLabel(better === Zone.Up ? 'league_goal_rise' : 'league_goal_keep', [stars]);
}
