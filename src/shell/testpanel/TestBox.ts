/*
 * Connects the nodes of the test panel with the lists of test functions and counts uploads of the
 * save. In test builds, `onLoad` creates one button for each visible function and starts the
 * counter's timer. A press runs the function at once or, if it needs a text, opens the input
 * field, and the confirm button then runs it. The list and the input field take turns: opening one
 * hides the other.
 */
import { saveUploaded } from '#data/saveMoments';
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import type { TextInput } from '#engine/components/TextInput';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { cloneNode } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { QXButton } from '#framework/widgets/QXButton';
import { FEATURE_FUNCTIONS } from './featureFunctions';
import { RULE_SWITCHES } from './ruleSwitches';
import { TEST_FUNCTIONS, type TestFunction } from './testFunctions';

/** Uploads of the save are counted for this many seconds. Testers see a warning if there are too many. */
const PERIOD_SECONDS = 30;
/**
 * The warning appears from the 15th upload of a period on, and again at each further one.
 */
const MAX_UPLOADS = 15;

/** Panel of test builds, with buttons that help testers. Also warns them if the save is uploaded too often. */
@component('TestBox')
export class TestBox extends Component {
  @stored showBtn: QXButton | undefined = undefined;
  @stored testList: Node | undefined = undefined;
  @stored inputNode: Node | undefined = undefined;
  @stored inputBox: TextInput | undefined = undefined;
  @stored get_btn: QXButton | undefined = undefined;
  /** Contains the buttons. The first one is the template for all others. */
  @stored container: Node | undefined = undefined;
  /**
   * The function waiting for a text. `press` sets it before it shows the input field, and
   * `confirm` reads it.
   */
  private selectedFunction: TestFunction | undefined;
  private uploads = 0;
  /**
   * Identifies the repeating timer so that `onDestroy` can cancel it. It stays 0 if no timer was
   * started.
   */
  private timer = 0;

  override onLoad(): void {
    // Outside test builds nothing is attached: no button reacts and no upload is counted.
    if (!GameUtils.isTest()) return;
    this.timer =
      Entry.getManager(TimerManager)?.loopCall(PERIOD_SECONDS, PERIOD_SECONDS, () => this.startNextPeriod()) ?? 0;
    saveUploaded.attach('TestBox', () => this.addSyncCount());
    if (this.showBtn) this.showBtn.onTouchEnd = () => this.toggle();
    if (this.get_btn) this.get_btn.onTouchEnd = () => this.confirm();
    const [template] = this.container?.children ?? [];
    if (!template) return;
    const shown = [...TEST_FUNCTIONS, ...FEATURE_FUNCTIONS, ...RULE_SWITCHES].filter(({ isHidden }) => !isHidden);
    shown.forEach((testFunction, index) => {
      // The first function takes over the template itself and the others get copies, so n
      // functions need n - 1 new nodes. The label and the handler are set on each node afterwards.
      const buttonNode = index ? cloneNode(template) : template;
      if (index) this.container?.addChild(buttonNode);
      const label = buttonNode.getComponentInChildren(Label);
      if (label) label.text = testFunction.name;
      const button = buttonNode.getComponent(QXButton);
      if (button) button.onTouchEnd = () => this.press(testFunction);
    });
  }

  override onDestroy(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
    saveUploaded.detach('TestBox');
  }

  private toggle(): void {
    if (!this.testList) return;
    this.testList.active = !this.testList.active;
    if (this.testList.active) this.hideInput();
  }

  private press(testFunction: TestFunction): void {
    trackEvent('ClickTestBtn', { spot: testFunction.key });
    if (this.testList) this.testList.active = false;
    // An empty placeholder still counts as one and opens the input field. Only a function without
    // the property runs directly, with an empty text.
    if (testFunction.placeholder === undefined) {
      testFunction.run(this.node.worldPosition, '');
      return;
    }
    this.selectedFunction = testFunction;
    if (this.inputBox) this.inputBox.placeholder = testFunction.placeholder;
    if (this.inputNode) this.inputNode.active = true;
  }

  private confirm(): void {
    const text = this.inputBox?.text ?? '';
    // An empty input runs nothing but still closes the field, so confirming without a text works
    // as cancelling.
    if (text) this.selectedFunction?.run(this.node.worldPosition, text);
    this.hideInput();
  }

  private hideInput(): void {
    if (this.inputNode) this.inputNode.active = false;
  }

  private addSyncCount(): void {
    this.uploads++;
    // The text of the warning, like the log text below, has the 30 seconds written out. Change
    // both together with `PERIOD_SECONDS`.
    if (this.uploads >= MAX_UPLOADS)
      TipsManager.instance?.show(`30秒内保存次数过高,请提高警惕!!!!\n保存限制为${MAX_UPLOADS}次`);
  }

  private startNextPeriod(): void {
    Logger.debug(`前30秒保存次数: ${this.uploads}`);
    this.uploads = 0;
  }
}
