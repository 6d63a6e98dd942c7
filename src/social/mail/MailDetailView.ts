/*
 * Shows one mail at a time and lets the player claim it, delete it or go on to the next unopened
 * one. Both `onOpen` and the next button go through `open`, which first has `MailViewController`
 * mark the mail as opened, and then updates text, rewards and buttons in this order. The
 * controller owns the mails and changes their state. This window only keeps a reference to the
 * current one, and reads its state again after a claim.
 */
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Layout, LayoutType } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { PropView } from '#shell/rewards/PropView';
import { enableButton } from '../enableButton';
import { oneLine, showLines } from '../plainText';
import type { MailData } from './MailData';
import type { MailViewController } from './MailViewController';

const MIN_TEXT_HEIGHT = 200;
const COLUMNS = 3;
/** Height of one row of rewards, including the gap to the next row. */
const ROW_HEIGHT = 164;

/** Window with the text and the rewards of one mail. */
@registerClass('MailDetailView')
export class MailDetailView extends BaseView<'remote/-views/mail/mail_detail_view'> {
  private mail: MailData | undefined;
  private readonly props: PropView[] = [];
  /** Height of the node "rewards_bg" in the prefab. It has space for one row of rewards. */
  private rewardsHeight = 0;

  override onInit(): void {
    // Measured before the first mail is shown, because `showRewards` overwrites the height of this
    // node.
    this.rewardsHeight = this.getNodeWithName('rewards_bg')?.height ?? 0;
    this.addClickEventListenerByName('reward_btn', () => void this.take());
    this.addClickEventListenerByName('delete_btn', () => this.delete());
    this.addClickEventListenerByName('next_btn', () => {
      const next = this.mail && this.mails?.findNextMailData(this.mail.id);
      if (next) this.open(next);
    });
  }

  override onOpen(mail: MailData): void {
    this.open(mail);
    trackEvent('OpenMail', { mail_id: mail.id });
  }

  private get mails(): MailViewController | undefined {
    return Entry.getController('MailViewController');
  }

  private open(mail: MailData): void {
    this.mail = mail;
    // Must come before `updateButtons`. `findNextMailData` starts its search at this mail, so a
    // mail that is still sealed would be found as its own successor.
    this.mails?.openMail(mail);
    this.showText(mail);
    this.showRewards(mail);
    this.updateButtons(mail);
  }

  private async take(): Promise<void> {
    const { mail } = this;
    if (!mail || !(await this.mails?.claimMails([mail]))) return;
    trackEvent('CollectMail', { mail_id: mail.id });
    // While the claim waits for the server, the window can close or show another mail. The
    // comparison by reference works because an update from the server keeps the objects of known
    // mails.
    if (this.isValid() && this.mail === mail) this.updateButtons(mail);
  }

  private delete(): void {
    if (this.mail) this.mails?.deleteMailData(this.mail);
    this.viewController?.hideView();
  }

  private showText({ title, content }: MailData): void {
    this.setText('title', oneLine(title));
    const label = this.getComponentWithName('content_text', Label);
    const textContainer = this.getComponentWithName('content_text_container', Layout);
    if (!label || !textContainer) return;
    showLines(label, content);
    const height = textContainer.node.children.reduce((sum, words) => sum + words.height, 0);
    // Needs the children's heights after `showLines` has set the text. Words of 120 in height get
    // 80 of padding, and words of 200 or more get none.
    textContainer.padding = { bottom: Math.max(0, MIN_TEXT_HEIGHT - height) };
    textContainer.updateLayout();
    void this.getComponentWithName('scroll_view', ScrollView)?.scrollTo({ y: 0 });
  }

  /** Shows the rewards, and adjusts the height of the window to their number. */
  private showRewards({ rewards }: MailData): void {
    const rows = Math.ceil(rewards.length / COLUMNS);
    const ground = this.getNodeWithName('rewards_bg');
    const grid = this.getComponentWithName('rewards_node', Layout);
    const template = this.getPrefabWithName('prop_view');
    if (!ground || !grid || !template) return;
    // The prefab already has space for one row. So 3 rewards change nothing, 4 rewards need a
    // second row and add 164, and no rewards take away the whole height of the node. `lowerDialog`
    // gets the negated value, because a positive one makes the window smaller.
    const higher = rows > 0 ? (rows - 1) * ROW_HEIGHT : -this.rewardsHeight;
    lowerDialog(this.boundNode, -higher, ['reward', 'delete_next']);
    ground.active = rows > 0;
    ground.height = this.rewardsHeight + Math.max(0, higher);
    ground.y -= Math.max(0, higher) / 2;
    // The views are kept for later mails, so their number never shrinks. The loop below hides
    // those that the current mail does not need.
    while (this.props.length < rewards.length) {
      const prop = new PropView(this);
      prop.bindNode(instantiate(template));
      grid.node.addChild(prop.boundNode);
      this.props.push(prop);
    }
    this.props.forEach((prop, i) => {
      const reward = rewards[i];
      prop.boundNode.active = reward !== undefined;
      if (reward) void prop.updateWithPbData(reward);
    });
    grid.type = rows > 1 ? LayoutType.Grid : LayoutType.Horizontal;
    grid.columns = COLUMNS;
    // Makes the height of a view plus the gap equal `ROW_HEIGHT`, which the window height is based
    // on. A view of 140 gets a gap of 24. Without any views the gap is 0.
    grid.spacingY = ROW_HEIGHT - (this.props[0]?.boundNode.height ?? ROW_HEIGHT);
  }

  private updateButtons(mail: MailData): void {
    // Exactly one of the two button groups is visible, so a mail can't be deleted here while its
    // rewards are unclaimed. The loop needs the views that `showRewards` has created.
    const canTake = mail.rewards.length > 0 && !mail.isReward();
    this.setNodeActive('reward', canTake);
    this.setNodeActive('delete_next', !canTake);
    for (const prop of this.props) {
      if (canTake) prop.showNormalView();
      else prop.showGreyView();
    }
    const hasNext = this.mails?.findNextMailData(mail.id) !== undefined;
    enableButton(this.getComponentWithName('next_btn', Button), 'green', hasNext);
  }
}
