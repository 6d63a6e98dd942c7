import { Component } from '../Component';
import { component, stored } from '../metadata';
import type { Clip } from './Clip';

/** Plays keyframe clips on its node and those below. */
@component('ClipPlayer', { single: true })
export class ClipPlayer extends Component {
  @stored clips: readonly Clip[] = [];
  /** Plays the first clip when it starts. */
  @stored playOnLoad = false;
}
