import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { PassCardViewTriggerType, PassReward } from '../PassReward';
import { BasePassCardView, type PassParts, pulse } from './BasePassCardView';

const PROGRESS_NODES = ['activity_end_text', 'get_all_text', 'finish_all_text', 'exp_label'] as const;

/**
 * The page of a pass with one paid track and a last level.
 * The prefab is created with `twoTrackScreen`.
 */
export abstract class TwoTrackPassView extends BasePassCardView {
  protected override readonly parts: PassParts = {
    heads: [{ track: PassReward.High, button: 'pay_btn', price: 'pay_btn_node', paid: 'paied_label' }],
    claimAll: 'get_all_node',
    rules: 'idear_btn',
  };

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('get_all_btn', () => void this.claimAll());
    pulse(this.getNodeWithName('pay_btn_node'));
  }

  override onOpen(): void {
    this.showLevels(PassCardViewTriggerType.CLICK, () => this.rules.reachedLevels > 1);
  }

  /** Opens the help window first, if the player has not seen it in this event run. */
  override onOpenAnimationComplete(): void {
    const { helpWindow = '', rulesSeen } = this.rules.look ?? {};
    const page = rulesSeen?.isSeen === false ? Entry.getControllerByName(helpWindow, BaseViewController) : undefined;
    void showAndWait(page).then(() => this.isActive() && super.onOpenAnimationComplete());
  }

  override refresh(): void {
    super.refresh();
    const { rules } = this;
    this.setNodeActive('get_all_node', rules.getUnlockStateByType(PassReward.High) && this.hasClaims);
    if (rules.pass.soldOnlyInPlay && !rules.isOpen) this.setNodeActive('pay_btn_node', false);
    const visibleNode = this.visibleProgressNode();
    for (const name of PROGRESS_NODES) this.setNodeActive(name, name === visibleNode);
  }

  /** Does nothing, because this page has no separate window for a new level. */
  protected override async announceLevel(): Promise<void> {}

  /** Does nothing, because this page opens the help window instead. */
  protected override async showAllLevels(): Promise<void> {}

  private visibleProgressNode(): (typeof PROGRESS_NODES)[number] {
    const { rules } = this;
    if (!rules.isOpen) return 'activity_end_text';
    if (rules.getNotHasNextRewards()) return 'get_all_text';
    return rules.getFinishAll() ? 'finish_all_text' : 'exp_label';
  }
}
