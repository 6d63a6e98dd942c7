import { Component } from '../Component';
import { component, drawn } from '../metadata';

/** A border around the letters of the label on the same node, and the same border a little lower. */
@component('LabelOutline', { single: true })
export class LabelOutline extends Component {
  @drawn color = 0x24701f;
  @drawn width = 3.5;
  /** How much lower the second border lies; 0 for none. */
  @drawn drop = 2;
}
