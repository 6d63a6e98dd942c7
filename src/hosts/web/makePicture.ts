/*
 * Chooses the picture class for a component by its type, and builds a new picture at each call.
 */
import type { Component } from '#engine/Component';
import { Drawing } from '#engine/components/Drawing';
import { Label } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { DrawingPicture } from './pictures/DrawingPicture';
import type { Picture, PictureContext } from './pictures/Picture';
import { RichTextPicture } from './pictures/RichTextPicture';
import { SkeletonPicture } from './pictures/SkeletonPicture';
import { SpritePicture } from './pictures/SpritePicture';
import { TextPicture } from './pictures/TextPicture';

/** Creates the picture of a component. undefined if the component draws nothing. */
export function makePicture(component: Component, pictureContext: PictureContext): Picture | undefined {
  // instanceof also accepts subclasses, so a class that extends another one in this list must be
  // checked before it.
  if (component instanceof Sprite) return new SpritePicture(component);
  if (component instanceof Label) return new TextPicture(component, pictureContext);
  if (component instanceof RichText) return new RichTextPicture(component, pictureContext);
  if (component instanceof Skeleton) return new SkeletonPicture(component);
  if (component instanceof Drawing) return new DrawingPicture(component);
  // A new kind of component that draws needs its own check above, or it ends here and stays
  // invisible without an error.
  return undefined;
}
