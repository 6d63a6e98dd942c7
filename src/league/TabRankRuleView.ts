/*
 * Fills a fixed set of rows, one per chest, from the player's current grade. It works backwards
 * from the shared rules: every place of a group is passed to `chestOf`, and the places that yield
 * the same chest form the range of that row. The texts therefore follow the rules in `grades`
 * without a table of their own.
 */
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { chestOf, validGrade, Zone, zoneOf } from './grades';
import { GROUP_SIZE } from './road';

const CHESTS = [1, 2, 3, 4, 5] as const;
const ZONE_TEXTS = { [Zone.Up]: 'league_up', [Zone.Keep]: 'league_keep', [Zone.Down]: 'league_down' } as const;

/**
 * Shows for each place which chest the player gets at the end of the week, and whether the player's grade rises, stays
 * or falls.
 */
@registerClass('TabRankRuleView')
export class TabRankRuleView extends BaseView<'remote/-tabrank/main/prefab/rule/tab_rank_rule_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('btn_close', () => this.viewController?.hideView());
  }

  override onOpen(): void {
    const grade = validGrade(Entry.getController('TabRankViewController')?.CurStage ?? 0);
    const places = Array.from({ length: GROUP_SIZE }, (_, i) => i + 1);
    for (const chest of CHESTS) {
      // If places 4, 5 and 6 give this chest, `first` is 4 and `last` is 6, and the range text is
      // used. A single place makes both equal and selects the text for one place. Without any
      // place, both are 0.
      const own = places.filter((place) => chestOf(grade, place) === chest);
      const [first = 0, last = first] = [own[0], own.at(-1)];
      // Only the first place decides the zone, so the row relies on all places of a chest sharing
      // one zone.
      const zone = zoneOf(grade, first) ?? Zone.Keep;
      const row = this.getNodeWithName(`place_${chest}`);
      setLabelText(
        row?.find('place')?.getComponent(Label),
        first === last
          ? i18nManager.getLabel('league_place', [first])
          : i18nManager.getLabel('league_places', [first, last]),
      );
      setLabelText(row?.find('words')?.getComponent(Label), i18nManager.getLabel(ZONE_TEXTS[zone]));
      const mark = row?.find('zone')?.getComponent(Sprite);
      if (mark) mark.spriteFrame = this.getSpriteFrameWithName(`treetop_${zone}`);
    }
  }
}

function setLabelText(label: Label | undefined, words: string): void {
  if (label) label.text = words;
}
