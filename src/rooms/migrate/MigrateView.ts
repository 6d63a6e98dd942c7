import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import type { MigrateViewController } from './MigrateViewController';

/** Tells players of an old version that the rooms are new, and how many stars they get back. */
@registerClass('MigrateView')
export class MigrateView extends BaseView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/migrate';
  }

  override onInit(): void {
    this.addClickEventListenerByName('ok_btn', () => this.viewController?.hideView());
  }

  override onOpen(): void {
    const stars = (this.viewController as MigrateViewController).calculateCostBuildCoins();
    this.setText('count', stars);
  }
}
