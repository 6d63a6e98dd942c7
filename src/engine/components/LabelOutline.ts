import { Component } from '../Component';
import { component, drawn } from '../metadata';

/** Draws an outline around the letters of the label on the same node. A second outline below it looks like a shadow. */
@component('LabelOutline', { single: true })
export class LabelOutline extends Component {
  @drawn color = 0x24701f;
  @drawn width = 3.5;
  /** Distance in design units by which the second outline is lower. 0 for no second outline. */
  @drawn drop = 2;
}
