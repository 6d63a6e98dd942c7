/*
 * Draws the pass window of a card season on top of the shared pass view. After the opening
 * animation, the inherited steps wait for the rules page to close, or go on without it if it was
 * seen before. Each refresh reads the controller, then sets the buttons, the progress bar and a
 * single status text, which wordOf chooses from the state of the season.
 */
import { ProgressBar } from '#engine/components/ProgressBar';
import { Entry } from '#framework/Entry';
import { showAndWait } from '#framework/views/showAndWait';
import { PassCardViewTriggerType, PassReward } from '#pass/PassReward';
import { BasePassCardView, type PassParts, pulse } from '#pass/screen/BasePassCardView';
import { passRulesSeen } from './passRulesSeen';

/** The pass of a card season: new levels are climbed and claimed as soon as it opens. */
export abstract class CardBattlepassView extends BasePassCardView {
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
    this.begin(PassCardViewTriggerType.CLICK, () => this.rules.reached > 1);
  }

  /** The rules come first, once in each season. */
  override onOpenAnimationComplete(): void {
    const rules = passRulesSeen.isSeen ? undefined : Entry.getController('CardRuleViewController');
    // The player may close the pass while the rules are open, so the inherited steps run only if
    // this window is still active.
    void showAndWait(rules).then(() => this.isActive() && super.onOpenAnimationComplete());
  }

  override refresh(): void {
    super.refresh();
    const pass = Entry.getController('CardBattlepassViewController');
    if (!pass) return;
    const isBought = pass.getUnlockStateByType(PassReward.High);
    // Set after the inherited refresh, so this choice stands: the button needs the bought track
    // and something to claim.
    this.setNodeActive('get_all_node', isBought && this.hasClaims);
    // Nothing is sold any more once the season is over.
    if (!pass.isOpen) this.setNodeActive('pay_btn_node', false);
    const bar = this.getComponentWithName('progress', ProgressBar);
    if (bar) bar.progress = pass.shareOfPoints;
    this.setText('level_label', pass.passCardDisplayData.level);
    const word = wordOf(pass);
    for (const name of WORDS) this.setNodeActive(name, name === word);
  }

  /** New levels speak for themselves. */
  protected override async announce(): Promise<void> {}
}

const WORDS = ['activity_end_text', 'get_all_text', 'finish_all_text', 'exp_label'] as const;

interface Standing {
  readonly isOpen: boolean;
  getFinishAll(): boolean;
  getNotHasNextRewards(): boolean;
}

/**
 * The order matters. Having no rewards left implies that all levels are finished, so that case
 * comes before getFinishAll: at the last level, one unclaimed reward gives 'finish_all_text' and
 * none gives 'get_all_text'.
 */
function wordOf(pass: Standing): (typeof WORDS)[number] {
  if (!pass.isOpen) return 'activity_end_text';
  if (pass.getNotHasNextRewards()) return 'get_all_text';
  return pass.getFinishAll() ? 'finish_all_text' : 'exp_label';
}
