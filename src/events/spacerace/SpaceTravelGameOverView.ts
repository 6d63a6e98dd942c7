import { Sprite } from '#engine/components/Sprite';
import { cloneNode } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type {} from './register';

/** Number of planets on the map. Later races stay at the last planet. */
const PLANET_COUNT = 16;
/** Medals in a row, number of rows that fit, and the largest scale if there are only a few medals. */
const [COLUMNS, ROWS, MAX_SCALE] = [10, 3, 1.6];

/** Summary of an event run: the number of reached planets, and the medals of the races, sorted by rank. */
@registerClass('SpaceTravelGameOverView')
export class SpaceTravelGameOverView extends BaseView<'remote/-spaceTravel/gameover/prefab/space_travel_game_over_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('SpaceTravelRuleViewController')?.showView(),
    );
    const rules = Entry.getController('SpaceTravelController');
    const { biStage = 1, rankList = [] } = rules?.record ?? {};
    this.setText('space_count', Math.min(biStage, PLANET_COUNT));
    this.setText('competition_count', biStage);
    const places = rules?.hasRankReward() ? [...rankList, rules.place] : [...rankList];
    this.showMedals(places.sort((a, b) => a - b));
  }

  private showMedals(places: readonly number[]): void {
    const [row, first] = [this.getNodeWithName('medal'), this.getNodeWithName('medal_child')];
    if (!row || !first) return;
    const count = Math.max(1, places.length);
    row.scale =
      count <= COLUMNS ? Math.min(MAX_SCALE, COLUMNS / count) : Math.min(1, ROWS / Math.ceil(count / COLUMNS));
    while (row.children.length < places.length) row.addChild(cloneNode(first));
    for (const [i, medal] of row.children.entries()) {
      const sprite = medal.getComponent(Sprite);
      medal.active = i < places.length;
      if (sprite) sprite.spriteFrame = this.getSpriteFrameWithName(`medal_${places[i]}`);
    }
  }
}
