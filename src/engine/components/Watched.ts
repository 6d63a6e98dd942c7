import { Component } from '../Component';
import { engine } from '../Engine';
import { component } from '../metadata';

/**
 * Add it to films and stories. While one is active, the host keeps the full frame rate, even if the player does not
 * touch the screen.
 */
@component('Watched', { single: true })
export class Watched extends Component {
  override onEnable(): void {
    engine.watched.add(this);
  }

  override onDisable(): void {
    engine.watched.delete(this);
  }
}
