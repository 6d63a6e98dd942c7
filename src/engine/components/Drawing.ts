import { Component } from '../Component';
import { component, drawn } from '../metadata';
import type { Shape } from './StencilMask';

/** Draws filled shapes in one colour. The coordinates are those of the node. */
@component('Drawing')
export class Drawing extends Component {
  @drawn shapes: readonly Shape[] = [];
  @drawn color = 0xffffff;
  @drawn alpha = 1;
}
