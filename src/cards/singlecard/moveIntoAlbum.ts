import { TabStage } from '#common/tabs/TabStage';
import type { Prefab } from '#engine/assets/assets';
import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import { SingleCardView } from './SingleCardView';

const ALBUM_PREFAB = 'remote/-card/singlecard/album_pocket';
const MOVE_SECONDS = 0.55;
/** Height of the curve's control point above the start of the movement. */
const ARC_HEIGHT = 120;
/** Distance of the album from the lower edge of the screen. */
const ALBUM_Y = 120;

let albumPrefab: Prefab | undefined;
/** Node of the album. All cards that move at the same time share it. */
let albumNode: Node | undefined;
let movingCards = 0;

/** Loads the prefab of the album. If that fails, cards move to the same position without an album. */
export async function loadAlbumPrefab(): Promise<void> {
  try {
    albumPrefab ??= await Entry.getManager(AssetsManager)?.loadPrefabAsync(ALBUM_PREFAB);
  } catch (error) {
    Logger.error("Can't load the prefab of the album for new cards.", error);
  }
}

const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;

/**
 * Moves a received card to the tab of the albums. If the tabs are hidden, an album appears at the lower edge of the
 * screen instead.
 */
export async function moveIntoAlbum(card: CardData, from: Point, scale: number): Promise<void> {
  const layer = Entry.instance?.viewContainerForLayer(ViewLayer.Top);
  const template = await CardHelper.loadSingleCardPrefab();
  if (!layer || !template) return;
  const tab = tabs()?.getTabBarItemIconWorldPosition(TabStage.Card);
  const isTabSeen = tab !== undefined && tab.y > 0;
  const target = layer.toLocal(isTabSeen ? tab : { x: engine.screen.visibleSize.width / 2, y: ALBUM_Y });
  if (!isTabSeen) showAlbum(layer, target);

  const view = new SingleCardView();
  const node = instantiate(template);
  view.bindNode(node);
  layer.addChild(node);
  view.setData(card);
  view.doNotShowTags();
  void view.updateCardIconBySelf();
  const start = layer.toLocal(from);
  node.position = start;
  node.scale = scale;
  const above = { x: (start.x + target.x) / 2, y: start.y + ARC_HEIGHT };
  tween(node).to(MOVE_SECONDS, { scale: 0.2, angle: 20 }, { easing: 'sineIn' }).start();
  await TweenUtils.bezierTo(node, MOVE_SECONDS, start, above, target, { easing: 'sineIn' }).start().finished();
  view.destroy();
  playSound(AudioPath.FLY_INTO);
  if (isTabSeen) tabs()?.playTabBarItemHeartbeatAtIndex(TabStage.Card);
  else closeAlbumAfterLastCard();
}

function showAlbum(layer: Node, target: Point): void {
  movingCards = albumNode?.isValid ? movingCards + 1 : 1;
  if (albumNode?.isValid || !albumPrefab) return;
  albumNode = instantiate(albumPrefab);
  layer.addChild(albumNode);
  albumNode.position = { x: target.x, y: target.y - 2 * ALBUM_Y };
  tween(albumNode).to(0.3, { y: target.y }, { easing: 'backOut' }).start();
}

function closeAlbumAfterLastCard(): void {
  const album = albumNode;
  if (!album?.isValid || --movingCards) return;
  albumNode = undefined;
  tween(opacityOf(album)).delay(0.47).to(0.2, { opacity: 0 }).start();
  tween(album)
    .to(0.1, { scale: 1.2 })
    .to(0.12, { scale: 1 })
    .delay(0.25)
    .to(0.2, { scale: 0.7 })
    .call(() => album.destroy())
    .start();
}
