import { Component } from '../Component';
import { engine } from '../Engine';
import { component } from '../metadata';

/** On films and stories: as long as one shows, the host draws every frame, though nobody touches the screen. */
@component('Watched', { single: true })
export class Watched extends Component {
  override onEnable(): void {
    engine.watched.add(this);
  }

  override onDisable(): void {
    engine.watched.delete(this);
  }
}
