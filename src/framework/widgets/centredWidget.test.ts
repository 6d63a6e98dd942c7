import { expect, it } from 'vitest';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { CentredWidget } from './CentredWidget';

/** Height of the screen in design units. */
const SCREEN_HEIGHT = 1334;

it('moves a window down while the menu button of a mini game would cover it', () => {
  const { host } = new Stage();
  const window = new Node('window');
  window.size = { width: 630, height: 1000 };
  window.addComponent(CentredWidget).minTop = 64;
  engine.root.addChild(window);
  const readTop = () => SCREEN_HEIGHT - window.worldBounds.top;
  expect(readTop()).toBe(167);

  // The runtime reports its menu button some seconds after the start.
  host.screen = { ...host.screen, insets: { top: 116, right: 0, bottom: 0, left: 0 } };
  host.events.emit('resize');
  expect(readTop()).toBe(116 + 64);

  window.height = 600;
  expect(readTop()).toBe(367);
});
