import { Label } from '#engine/components/Label';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { i18nManager } from '#framework/i18nManager';
import { color } from '#framework/style';
import type { BaseView } from '#framework/views/BaseView';
import type { RankEntry } from '#schema/pb';
import { LAST_GRADE, nameOfGrade, placesIn, soundGrade, Zone, zoneOf } from './grades';
import { PLACES, placeX, stretchOf } from './road';

const ZONES = [
  { zone: Zone.Up, name: 'up' },
  { zone: Zone.Keep, name: 'keep' },
  { zone: Zone.Down, name: 'down' },
] as const;
const MARK = 22;

/** The way from the player's medal to the next one, with everybody of the group on it. */
export class GradeRoad {
  constructor(private readonly view: BaseView) {}

  /** `place` is 0 for a player without one; in a week that is over nothing can be done any more. */
  show(grade: number, place: number, group: readonly RankEntry[], isOver: boolean): void {
    const { view } = this;
    const now = soundGrade(grade);
    const next = Math.min(LAST_GRADE, now + 1);
    view.setText('stage1Label', nameOfGrade(now));
    view.setText('stage2Label', nameOfGrade(next));
    this.paint('medal', `grade_${now}`);
    this.paint('next_medal', `grade_${next}`);
    view.setNodeActive('stage02', now < LAST_GRADE);
    view.setText('goal_label', isOver ? resultOf(now, place) : goalOf(now, place, group));
    const bar = view.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = place ? (PLACES - place) / (PLACES - 1) : 0;
    this.showZones(now, place);
    this.showPeople(place);
  }

  private showZones(grade: number, place: number): void {
    const { view } = this;
    const own = zoneOf(grade, place);
    let first = 1;
    for (const { zone, name } of ZONES) {
      const places = placesIn(grade, zone);
      const { x, width } = stretchOf(first, first + places - 1);
      first += places;
      view.setNodeActive(`${name}Root`, places > 0);
      const ground = view.getNodeWithName(`${name}_bar`);
      if (ground) Object.assign(ground, { x, width });
      const label = view.getComponentWithName(`${name}_label`, Label);
      const arrow = view.getNodeWithName(`${name}_arrow`);
      if (!label || !arrow) continue;
      const isOwn = zone === own;
      label.node.x = x + (isOwn ? MARK - 4 : 0);
      label.color = isOwn ? color.ink9 : color.ink5;
      arrow.x = x - MARK;
      arrow.active = isOwn;
    }
  }

  private showPeople(place: number): void {
    for (let each = 1; each <= PLACES; each++) {
      const figure = this.view.getNodeWithName(`human${each}`);
      if (!figure) continue;
      const isMe = each === place;
      this.paint(`human${each}`, isMe ? 'icon_message2' : 'icon_message1');
      figure.scale = isMe ? 1.2 : 1;
      figure.position = { x: placeX(each), y: isMe ? 4 : 0 };
      if (isMe) figure.moveToEnd();
    }
  }

  private paint(name: string, frame: string): void {
    const sprite = this.view.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.view.getSpriteFrameWithName(frame);
  }
}

function resultOf(grade: number, place: number): string {
  const zone = zoneOf(grade, place);
  if (zone === undefined) return i18nManager.getLabel('league_new_week');
  if (zone === Zone.Keep) return i18nManager.getLabel('league_week_kept');
  return i18nManager.getLabel(zone === Zone.Up ? 'league_week_rose' : 'league_week_fell');
}

/** The one thing that the player can do about his place. */
export function goalOf(grade: number, place: number, group: readonly Pick<RankEntry, 'rankId' | 'value'>[]): string {
  const own = zoneOf(grade, place);
  if (!own) return i18nManager.getLabel('league_goal_begin');
  if (own === Zone.Up) return i18nManager.getLabel('league_goal_hold');
  const better = own - 1;
  const last = placesIn(grade, Zone.Up) + (better === Zone.Keep ? placesIn(grade, Zone.Keep) : 0);
  if (!last) return i18nManager.getLabel('league_goal_top');
  const valueAt = (rank: number) => group.find(({ rankId }) => rankId === rank)?.value ?? 0;
  const stars = valueAt(last) - valueAt(place) + 1;
  return i18nManager.getLabel(better === Zone.Up ? 'league_goal_rise' : 'league_goal_keep', [stars]);
}
