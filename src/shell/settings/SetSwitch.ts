import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';

/** Switch that shows one node for "on" and another one for "off". */
@component('SetSwitch', { single: true })
export class SetSwitch extends Component {
  @stored close_show: Node | undefined = undefined;
  @stored open_show: Node | undefined = undefined;

  setState(on: boolean): void {
    if (this.open_show) this.open_show.active = on;
    if (this.close_show) this.close_show.active = !on;
  }
}
