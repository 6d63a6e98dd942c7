/*
 * Loads a legal text and splits it at blank lines into labels inside a scroll view. Opening stores
 * the type, sets the title and empties the content; the text is loaded only when the opening
 * animation is over. Each change of the content lays out the labels first and then decides which
 * are drawn, and scrolling repeats only the second step. Closing empties the content again.
 */
import { Layout } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { Node } from '#engine/Node';
import { loadResource } from '#framework/assets/loadResource';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';

const TEXT_COLOR = '#9d6045';

/**
 * Shows a whole legal text. Each paragraph has its own label, and only labels near the visible part are drawn, because
 * the picture of a whole text would be too large for many phones.
 */
@registerClass('PrivacyDetailView')
export class PrivacyDetailView extends BaseView {
  private type = PrivacyType.PRIVACY;
  /** From top to bottom. */
  private labels: readonly RichText[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/privacyView/';
  }

  override onInit(): void {
    this.scrollView?.node.on(ScrollEvent.Scrolling, this.drawVisibleParagraphs, this);
  }

  override onOpen(type: PrivacyType): void {
    this.type = type;
    const { documents } = this;
    if (documents) {
      this.setText('title_label', type === PrivacyType.PRIVACY ? documents.privacyTitle : documents.agreementTitle);
    }
    this.setContent('');
    void this.scrollView?.scrollTo({ y: 0 });
  }

  override onOpenAnimationComplete(): void {
    void this.loadText(this.type);
  }

  override onClose(): void {
    this.setContent('');
  }

  private get scrollView(): ScrollView | undefined {
    return this.getComponentWithName('ScrollView', ScrollView);
  }

  private get documents() {
    return PlatformManager.instance.platform?.customPrivacyConfig();
  }

  private async loadText(type: PrivacyType): Promise<void> {
    const { documents } = this;
    if (!documents) return;
    const file = type === PrivacyType.PRIVACY ? documents.privacyFileName : documents.agreementFileName;
    try {
      const { text } = await loadResource(`txts/${file}`, 'text');
      // The window may be gone, or open with the other document, when the file arrives. A late
      // result must not replace the newer text.
      if (this.isValid() && this.type === type) this.setContent(text, TEXT_COLOR);
    } catch (error) {
      Logger.error(`The text "${file}" could not be loaded.`, error);
      if (this.isValid() && this.type === type) this.setContent(i18nManager.getLabel('UI_wlyc'));
    }
  }

  private setContent(text: string, color?: string): void {
    const first = this.getComponentWithName('text', RichText);
    if (!first) return;
    // The first label belongs to the prefab and is the model for the others, so it must survive.
    for (const label of this.labels) if (label !== first) label.node.destroy();
    // An empty text still gives one empty paragraph, so the first label stays and shows nothing.
    // "a\n\nb" gives two labels, but "a\nb" only one.
    this.labels = text.split('\n\n').map((paragraph, i) => {
      const label = i ? addLabelBelow(first) : first;
      label.enabled = false;
      label.text = color ? `<color=${color}>${paragraph}</color>` : paragraph;
      return label;
    });
    // The check of the visible part reads positions, so the layout must come first.
    this.getComponentWithName('content', Layout)?.updateLayout();
    this.drawVisibleParagraphs();
  }

  /** Draws the labels in the visible part, and those that are less than one page above or below it. */
  private drawVisibleParagraphs(): void {
    const { offset, view } = this.scrollView ?? {};
    if (!offset || !view) return;
    for (const label of this.labels) {
      // Distance from the top of the visible part down to the label. With a view height of 400 and
      // a label at y = -900, an offset of 0 gives 900, which is not below 800, so it is not drawn.
      // An offset of 200 gives 700, and it is.
      const top = -label.node.y - offset.y;
      label.enabled = top + label.node.height > -view.height && top < 2 * view.height;
    }
  }
}

function addLabelBelow({ node, font, fontSize, lineHeight, maxWidth, color }: RichText): RichText {
  const copy = new Node(node.name);
  // Leaves out y, because the layout sets it after the labels are added.
  Object.assign(copy, { x: node.x, anchorX: node.anchorX, anchorY: node.anchorY });
  node.parent?.addChild(copy);
  return Object.assign(copy.addComponent(RichText), { font, fontSize, lineHeight, maxWidth, color });
}
