import { Component } from '../Component';
import { component, drawn } from '../metadata';
import type { Shape } from './StencilMask';

/** Plain filled shapes drawn by code, in the node's own space; for dimming, bars and placeholders. */
@component('Drawing')
export class Drawing extends Component {
  @drawn shapes: readonly Shape[] = [];
  @drawn color = 0xffffff;
  @drawn alpha = 1;
}
