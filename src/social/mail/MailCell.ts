/*
 * Draws one mail as a row of four nodes: background, title, red dot and gift. The constructor
 * creates them once and puts each into its own layer of the list, and `MailView` then calls
 * `showMail` and `hide` in turn as rows scroll in and out of view. Because a cell is reused for
 * different mails, `showMail` sets everything that depends on the mail again.
 */
import { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { AssetHolder } from '#framework/views/AssetHolder';
import { ChildView } from '#framework/views/ChildView';
import { NodeHolder } from '#framework/views/NodeHolder';
import { oneLine } from '../plainText';
import type { MailData } from './MailData';
import type { MailView } from './MailView';

const UNREAD_MAIL_COLOR = 0xffffff;
const READ_MAIL_COLOR = 0xfbeeda;
/** Vertical distance between the red dot and the center of the row. */
const RED_DOT_OFFSET = 30;
const DAY_SECONDS = 86_400;

/** A row in the list of mails. Its parts are in separate layers, which all rows share. */
export class MailCell extends ChildView<'remote/-views/mail/mail_cell'> {
  private mail: MailData | undefined;
  private readonly title: Node;
  private readonly dot: Node;
  private readonly gift: Node;

  constructor(private readonly list: MailView) {
    super(list);
    this.bindNode(this.createPart('mail_cell', 'bg'));
    this.title = this.createPart('mail_title', 'mail_title');
    this.dot = this.createPart('mail_reddot', 'red_dot');
    this.gift = this.createPart('mail_gift', 'gift');
  }

  override onInit(): void {
    // Registered once for each cell. The handler reads `mail` at the time of the click, so it
    // opens the mail that the reused row shows now.
    this.addClickEventListener(this.node, () => {
      if (this.mail) Entry.getController('MailDetailViewController')?.showView(this.mail);
    });
  }

  showMail(mail: MailData, y: number): void {
    this.mail = mail;
    this.boundNode.active = true;
    this.title.active = true;
    // The parts have different parents, so moving the background does not move the others. Each
    // gets the same height by itself.
    for (const piece of [this.boundNode, this.title, this.gift]) piece.y = y;
    this.dot.y = y + RED_DOT_OFFSET;
    const label = this.title.getComponent(NodeHolder)?.getComponentWithName('title_label', Label);
    if (label) label.text = oneLine(mail.title);
    this.setText('time_label', describeState(mail));

    const isSealed = mail.isSealed();
    this.dot.active = isSealed;
    this.setNodeActive('sealed', isSealed);
    this.setNodeActive('opened', !isSealed);
    const background = this.boundNode.getComponent(Sprite);
    if (background) background.color = isSealed ? UNREAD_MAIL_COLOR : READ_MAIL_COLOR;
    this.showGift(mail);
  }

  override hide(): void {
    // Hiding the background would leave the other three parts visible in their layers. `showMail`
    // decides for each part whether it becomes visible again.
    for (const piece of [this.boundNode, this.title, this.dot, this.gift]) piece.active = false;
  }

  private showGift(mail: MailData): void {
    this.gift.active = mail.rewards.length > 0;
    const sprite = this.gift.getComponent(Sprite);
    if (!sprite) return;
    // A mail without rewards also counts as claimed once it was opened, but then the gift node is
    // already inactive and the picture does not matter.
    const isClaimed = mail.isReward();
    const picture = isClaimed ? 'box_icon_open_1' : 'box_icon';
    sprite.spriteFrame = this.gift.getComponent(AssetHolder)?.getAssetWithName(picture, SpriteFrame);
    sprite.grey = isClaimed;
  }

  private createPart(template: string, layer: 'bg' | 'mail_title' | 'red_dot' | 'gift'): Node {
    const prefab = this.list.getPrefabWithName(template);
    // Without the prefab the row can't be built, so this stops the constructor instead of leaving
    // a part undefined.
    if (!prefab) throw new Error(`The list of mails needs a prefab "${template}", but has none.`);
    const node = instantiate(prefab);
    this.list.getNodeWithName(layer)?.addChild(node);
    return node;
  }
}

function describeState(mail: MailData): string {
  // Checked before the time, so a finished mail shows no countdown. Opening a mail without rewards
  // also leads here, and gives 'mail_read'.
  if (mail.isReward()) return i18nManager.getLabel(mail.rewards.length ? 'mail_taken' : 'mail_read');
  // Negative for a mail that never expires, because its `invalidTime` is 0, so the text stays
  // empty. With 90,000 seconds left, the result is two days, 172,800 seconds. 3,600 seconds stay
  // as they are.
  const left = mail.invalidTime - TickManager.timestamp;
  if (left <= 0) return '';
  // Rounds up, because the text shows only complete days.
  const roundedSeconds = left > DAY_SECONDS ? Math.ceil(left / DAY_SECONDS) * DAY_SECONDS : left;
  return i18nManager.getLabel('UI_buy_countdown', [TickManager.formatActivityButtonTime(roundedSeconds, true)]);
}
