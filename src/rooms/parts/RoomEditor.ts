import { Component } from '#engine/Component';
import { component } from '#engine/metadata';

/** Marks the root of a room: what the view moves when it looks closer at something. */
@component('RoomEditor', { single: true })
export class RoomEditor extends Component {}
