import { Button, CLICK } from '#engine/components/Button';
import { Drawing } from '#engine/components/Drawing';
import { Label, Overflow } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { waitForServer } from '#framework/assets/downloadPart';
import { ports } from '#framework/host/ports';
import { PlatformManager } from '#platform/PlatformManager';
import { showPageScreen } from './showPageScreen';

const WIDTH = 560;
const HEIGHT = 300;
/**
 * Pause before the first automatic retry. Each automatic retry doubles the next pause up to `MAX_PAUSE_MS`, because the
 * server may answer and still refuse.
 */
const FIRST_PAUSE_MS = 3000;
const MAX_PAUSE_MS = 60_000;

let shownMessage: Node | undefined;
/**
 * True after the player has tapped the button to try again. From then on, `showFailure` calls `retry` automatically,
 * unless there is a `refusal`.
 */
let retriesAutomatically = false;
let retryPause = FIRST_PAUSE_MS;

/**
 * Shows a message that needs no assets, because the game's windows may not be loaded yet.
 * `refusal` replaces the text about the bad connection. With a `refusal`, nothing is retried automatically, except when
 * `solved` resolves.
 */
export function showFailure(retry?: () => void, refusal?: string, solved?: Promise<void>): void {
  shownMessage?.destroy();
  const root = new Node('start_failure');
  shownMessage = root;
  root.size = engine.screen.visibleSize;
  root.position = { x: root.width / 2, y: root.height / 2 };
  const isSceneEmpty = !engine.scene?.children.length;
  if (isSceneEmpty) addBackground(root);
  addBox(root, WIDTH, HEIGHT, 0xfff7e8, 0, 40);
  const messageLabel = addText(root, refusal ?? '网络开小差了，请检查后再试一次', 0x4a2a3c, 48, 28);
  const button = addBox(root, 300, 84, 0x57c13c, -72, 32);
  button.name = 'retry_btn';
  addText(button, '再试一次', 0xffffff, 0, 32);
  button.addComponent(Button);
  const closeAndRetry = () => {
    // The message was already closed or replaced.
    if (!root.isValid) return;
    root.destroy();
    if (isSceneEmpty) showPageScreen();
    retry?.();
  };
  button.on(CLICK, () => {
    // The message stays, because not every runtime can restart the game.
    if (!retry) return restart();
    retriesAutomatically = true;
    retryPause = FIRST_PAUSE_MS;
    closeAndRetry();
  });
  if (retry && retriesAutomatically && !refusal) {
    messageLabel.text = '网络开小差了，连上就继续';
    ports.clock.after(retryPause, () => void waitForServer(() => root.isValid).then(closeAndRetry));
    retryPause = Math.min(2 * retryPause, MAX_PAUSE_MS);
  }
  void solved?.then(closeAndRetry);
  engine.root.addChild(root);
  if (isSceneEmpty && engine.host.renderer) engine.host.renderer.covered = false;
}

/** Restarts the game. Creates the platform first if the start failed before it existed. */
function restart(): void {
  const manager = PlatformManager.instance;
  if (!manager.platform) manager.setup();
  manager.platform?.restartGame();
}

/** Draws a sky and a meadow behind the message, because the scene is still empty. */
function addBackground(root: Node): void {
  const { width, height } = root;
  addBox(root, width, height, 0xa9defb, 0, 0);
  addBox(root, width, height, 0x8fd163, -height * 0.56, 0);
}

function addBox(parent: Node, width: number, height: number, color: number, y: number, radius: number): Node {
  const node = new Node('box');
  node.size = { width, height };
  node.y = y;
  const drawing = node.addComponent(Drawing);
  drawing.color = color;
  drawing.shapes = [{ kind: 'rect', x: -width / 2, y: -height / 2, width, height, radius }];
  parent.addChild(node);
  return node;
}

function addText(parent: Node, text: string, color: number, y: number, size: number): Label {
  const node = new Node('text');
  node.size = { width: WIDTH - 64, height: size * 1.4 };
  node.y = y;
  const label = node.addComponent(Label);
  label.overflow = Overflow.Wrap;
  label.font = 'title';
  label.fontSize = size;
  label.color = color;
  label.text = text;
  parent.addChild(node);
  return label;
}
