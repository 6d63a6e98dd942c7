import { Component } from '../Component';
import { component } from '../metadata';

/**
 * Draws all below its node as a group of its own: things that appear and vanish in it leave the preparation of the
 * rest untouched. For a layer of popups, a status bar, the items of a board; each group costs one draw call.
 */
@component('DrawGroup', { single: true })
export class DrawGroup extends Component {}
