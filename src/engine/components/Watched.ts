import { Component } from '../Component';
import { engine } from '../Engine';
import { component } from '../metadata';

/**
 * Keeps the full frame rate while its node is active, even if the player does not touch the screen. For films and
 * stories.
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
