/**
 * Stages of an animation, numbered in ascending order from `None` to `Over`.
 */
export enum AnimationStage {
  None = 0,
  Start = 1,
  Animating = 2,
  Over = 3,
}
