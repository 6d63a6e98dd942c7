import { EventCell } from '#activity/kit/EventCell';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { type FansWarController, PlayerStatus } from './FansWarController';

/** The fan meeting among the orders: how much of what the rival has left is the player's. */
@registerClass('FansWarEntrance')
export class FansWarEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-fanswar/entrance/prefab/fas_war_entrance';

  protected get rules(): FansWarController | undefined {
    return Entry.getController('FansWarController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.ONE_ON_ONE_STATUS_CHANGE, () => this.refresh());
    this.addEventListener(EventName.ONE_ON_ONE_ADD_SCORE, ({ self }: { readonly self: boolean }) => {
      if (self) this.floatGain();
      this.refresh();
    });
  }

  protected openPage(): void {
    Entry.getController('FansWarMatchViewController')?.showView();
  }

  protected refresh(): void {
    const { record, round, curPlayerStatus = PlayerStatus.NO_PARTICIPATE } = this.rules ?? {};
    const isFighting = curPlayerStatus === PlayerStatus.FIGHTING;
    const own = isFighting ? (record?.curRoundPlayerScore ?? 0) : 0;
    const open = (round?.fansCount ?? 0) - (record?.curRoundAiScore ?? 0);
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = open > 0 ? Math.min(1, own / open) : 0;
    const waits = curPlayerStatus === PlayerStatus.MATCHING ? '找对手' : '去上台';
    this.setText('score', isFighting ? `${own}/${open}` : waits);
    this.setNodeActive('reddot', false);
  }

  private floatGain(): void {
    const gain = this.getNodeWithName('flutter_num');
    const opacity = gain?.getComponent(Opacity);
    if (!gain || !opacity) return;
    Object.assign(gain, { active: true, y: 20 });
    opacity.opacity = 255;
    tween(gain)
      .to(0.7, { y: 76 }, { easing: 'sineOut' })
      .call(() => {
        gain.active = false;
      })
      .start();
    tween(opacity).delay(0.25).to(0.45, { opacity: 0 }).start();
  }
}
