import { Component } from '../Component';
import { component } from '../metadata';

/**
 * Makes the renderer draw this node and its descendants as a separate group. When they change, the rest of the screen
 * is not prepared again. Each group needs at least one draw call.
 */
@component('DrawGroup', { single: true })
export class DrawGroup extends Component {}
