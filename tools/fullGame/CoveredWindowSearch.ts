import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { TouchEvent } from '#engine/Touches';
import type { BaseView } from '#framework/views/BaseView';
import { findCoveredButtons } from './coveredButtons';
import { CLOSE_BUTTON } from './ExploringBot';
import type { HeadlessGame } from './HeadlessGame';
import { openButtons } from './readScreen';
import { WindowOpener } from './WindowOpener';

/** Position of the menu button of WeChat, QQ and Douyin, in units of the window. */
export const MENU_BUTTON = { rightMargin: 10, top: 26, width: 87, height: 32 } as const;
const COVERS = /\/(status_bar_view|menu_button)(\/|$)/;
/** Arguments of windows that only close if they have one. */
const ARGUMENTS: Readonly<Record<string, unknown>> = { AuthorizeViewController: () => {} };
/** Maximum number of taps to close a window and those above it. */
const MAX_TAPS = 4;
/** Seconds until a window has closed. */
const CLOSING_SECONDS = 0.7;

/** Adds a node that gets all touches on the runtime's menu button. */
export function addMenuButton(): void {
  const { info, scale, visibleSize } = engine.screen;
  const button = new Node('menu_button');
  button.size = { width: MENU_BUTTON.width / scale, height: MENU_BUTTON.height / scale };
  button.position = {
    x: visibleSize.width - (MENU_BUTTON.rightMargin + MENU_BUTTON.width / 2) / scale,
    y: (info.window.height - MENU_BUTTON.top - MENU_BUTTON.height / 2) / scale,
  };
  button.on(TouchEvent.Start, () => {});
  engine.root.addChild(button);
}

const hasCloseButton = (view: BaseView): boolean =>
  view.boundNode
    .getComponentsInChildren(Button)
    .some(({ node }) => node.activeInHierarchy && CLOSE_BUTTON.test(node.name));

/**
 * Returns a line for each text of the window that is behind the status bar or the menu button. Lists are left out,
 * because the player can scroll them.
 */
const findCoveredTexts = (view: BaseView): string[] =>
  view.boundNode.getComponentsInChildren(Label).flatMap(({ node, text }) => {
    if (!text || !node.activeInHierarchy || node.getComponentInParents(ScrollView)) return [];
    const path = engine.touches.topNodeAt(node.worldBounds.center)?.path ?? '';
    return COVERS.test(path) ? [`${path} covers ${node.path}`] : [];
  });

/** Opens windows, and searches for texts and close buttons that the player cannot see or use. */
export class CoveredWindowSearch {
  readonly faults: string[] = [];
  /** Number of windows with a close button that were opened. */
  openedWindows = 0;

  constructor(private readonly game: HeadlessGame) {}

  /** Opens all windows that need no data, and taps their close buttons. */
  async closeAll(): Promise<void> {
    const windows = new WindowOpener(this.game);
    await windows.close();
    for (const [name, controller] of windows.all) {
      const isOpen = await windows.open(name, ARGUMENTS[name]);
      const view = controller.getView();
      if (isOpen && view && hasCloseButton(view)) {
        this.openedWindows++;
        this.faults.push(...findCoveredTexts(view));
        const covered = findCoveredButtons();
        if (!(await this.close(view))) this.faults.push(`${name} does not close. ${covered.join(', ')}`);
      }
      await windows.close();
    }
  }

  /** Taps the front close button until the view has closed. Returns false if it stays open. */
  private async close(view: BaseView): Promise<boolean> {
    for (let taps = 0; taps < MAX_TAPS && view.isActive(); taps++) {
      const buttons = openButtons();
      // A help window can open above a page by itself. It is a single button that fills the screen.
      const button = buttons.length === 1 ? buttons[0] : buttons.findLast(({ name }) => CLOSE_BUTTON.test(name));
      if (button) await this.game.tap(button);
      await this.game.wait(CLOSING_SECONDS);
    }
    return !view.isActive();
  }
}
