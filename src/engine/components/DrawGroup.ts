import { Component } from '../Component';
import { component } from '../metadata';

/**
 * Makes the renderer draw this node and its descendants as a separate group. When they change, the renderer does not
 * prepare the rest of the screen again. Each group costs at least one draw call, so don't use many.
 */
@component('DrawGroup', { single: true })
export class DrawGroup extends Component {}
