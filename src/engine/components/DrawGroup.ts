import { Component } from '../Component';
import { component } from '../metadata';

/**
 * Makes the renderer draw this node and its descendants as a separate group. Changes inside the group are cheaper then,
 * because the rest of the screen is not prepared again. Each group costs one more draw call. Used for layers in which
 * nodes often appear and disappear, such as the items of a board.
 */
@component('DrawGroup', { single: true })
export class DrawGroup extends Component {}
