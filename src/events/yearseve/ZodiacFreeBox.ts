/*
 * Builds a box of sign widgets on the page of a pack and lets the player select one of them at a
 * time. Loading the module registers the factory, through which a page gets its box without using
 * this class directly. The factory loads the prefab, attaches the box to the page and fills it.
 * The selection is stored in the widgets, and `selectZodiacIds` reads it from there.
 */
import { ZodiacModel } from '#config/generated/models';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { EnRewardType } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { registerSignChooser, type SignChooser, type SignChooserOptions } from '#store/eventPacks/signChooser';
import { PrayZodiac } from './PrayZodiac';

const TEMPLATE = 'remote/-activity/-yearseve/exchange/zodiac_free_box';
/** Minimum distance between the center of the box and the top or bottom of the screen. */
const MIN_EDGE_DISTANCE = 300;

/** Box with all zodiac signs, in which the player chooses the signs for a pack. */
@registerClass('ZodiacFreeBox')
export class ZodiacFreeBox extends ChildView implements SignChooser {
  private chooserOptions: SignChooserOptions | undefined;
  private signs: readonly PrayZodiac[] = [];

  static async createAt(options: SignChooserOptions): Promise<ZodiacFreeBox | undefined> {
    const template = await Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
    if (!template) return undefined;
    // The page may close while the prefab loads. The asset must then be released here, because no
    // box exists whose `onDestroy` would do it.
    if (!options.page.isValid()) {
      Entry.getManager(AssetsManager)?.releaseAsset(TEMPLATE, 'prefab');
      return undefined;
    }
    const box = new ZodiacFreeBox(options.page);
    const node = instantiate(template);
    // Attached before `upData` runs, because that method sets a world position, which depends on
    // the parent nodes.
    options.page.boundNode.addChild(node);
    box.bindNode(node);
    box.upData(options);
    return box;
  }

  override onInit(): void {
    this.addClickEventListenerByName('click_other_button', () => this.hide());
  }

  override onDestroy(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(TEMPLATE, 'prefab');
  }

  get selectZodiacIds(): readonly string[] {
    return this.signs.filter(({ select }) => select).map(({ modelId }) => modelId);
  }

  resetSelect(): void {
    for (const sign of this.signs) sign.setSelect(false);
  }

  setActivite(shown: boolean): void {
    if (shown) this.show();
    else this.hide();
  }

  private upData(options: SignChooserOptions): void {
    this.chooserOptions = options;
    const [box, list] = [this.getNodeWithName('free_box'), this.getNodeWithName('zodiac_layout')];
    const template = this.getPrefabWithName('zodiac');
    if (!box || !list || !template) return;
    const { x } = options.page.boundNode.worldPosition;
    // Centers the box on the page horizontally and limits its height. With a root 1280 high, a y
    // of 100 becomes 300, and 1200 becomes 980.
    box.worldPosition = {
      x,
      y: Math.min(Math.max(options.at.y, MIN_EDGE_DISTANCE), engine.root.height - MIN_EDGE_DISTANCE),
    };
    this.signs = ZodiacModel.modelsArray.map(({ id }) => {
      const sign = new PrayZodiac(this);
      sign.bindNode(instantiate(template));
      sign.upData(id, { upValue: false });
      sign.clickFunction = () => this.selectSign(sign);
      list.addChild(sign.boundNode);
      return sign;
    });
  }

  /** Selects the tapped sign instead of the previously selected one. */
  private selectSign(sign: PrayZodiac): void {
    const { maxSigns = 0, icon } = this.chooserOptions ?? {};
    // Deselecting comes first, so that the old sign does not count towards the limit: with
    // `maxSigns` 1, the check below sees 0 < 1 and the new sign replaces the old one. With 0,
    // which is also the fallback, each tap ends in the message.
    this.signs.find(({ select }) => select)?.setSelect(false);
    if (this.selectZodiacIds.length < maxSigns) sign.setSelect(true);
    else TipsManager.instance?.show('zodiac_too_many');
    const [id] = this.selectZodiacIds;
    if (icon && id) void RewardManager.loadRewardSprite(EnRewardType.REWARD_TYPE_ZODIAC, id, icon);
  }
}

registerSignChooser((options) => ZodiacFreeBox.createAt(options));
