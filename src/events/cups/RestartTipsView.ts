import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { CallType, type RestartTipsViewController, ShowType } from './RestartTipsViewController';

@registerClass('RestartTipsView')
export class RestartTipsView extends BaseView<'remote/-cup/restarttips/restart_tips_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-cup/restarttips';
  }

  override onInit(): void {
    const answers = { ok_btn: CallType.Restart, no_btn: CallType.Cancel, begin_btn: CallType.Begin } as const;
    for (const [name, answer] of Object.entries(answers)) {
      this.addClickEventListenerByName(name as keyof typeof answers, () => this.controller.choose(answer));
    }
  }

  override onOpen(type: ShowType): void {
    this.setNodeActive('begin_view', type === ShowType.Begin);
    this.setNodeActive('restart_view', type !== ShowType.Begin);
    const own = Entry.getController('CupController')?.doingLevelCupId ?? '';
    const name = PlayerManager.instance?.userData.cupData?.getCupData(own)?.config.name ?? '';
    this.setText('begin_label1', i18nManager.getLabel('start_challenge_instruction1', [i18nManager.getLabel(name)]));
  }

  private get controller(): RestartTipsViewController {
    return this.viewController as RestartTipsViewController;
  }
}
