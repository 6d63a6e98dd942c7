import { Component } from '../Component';
import { EngineEvent, engine } from '../Engine';
import { component } from '../metadata';
import { alignWidgets } from './Widget';

/** Gives its node the size and position of the safe area, which no notch or bar of the device covers. */
@component('SafeArea', { single: true, order: -50 })
export class SafeArea extends Component {
  override onEnable(): void {
    engine.events.on(EngineEvent.Resize, this.updateArea, this);
    this.updateArea();
  }

  override onDisable(): void {
    engine.events.off(EngineEvent.Resize, this.updateArea, this);
  }

  updateArea(): void {
    const { node } = this;
    const area = engine.screen.safeArea;
    const parent = node.parent;
    const from = parent ? parent.toLocal(area) : area;
    const to = parent ? parent.toLocal({ x: area.right, y: area.top }) : { x: area.right, y: area.top };
    node.size = { width: to.x - from.x, height: to.y - from.y };
    node.position = { x: from.x + node.width * node.anchorX, y: from.y + node.height * node.anchorY };
    alignWidgets(node);
  }
}
