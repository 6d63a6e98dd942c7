/*
 * Plays the story prefab of a chapter between the opening and the closing of a curtain, and lets
 * the caller wait until the curtain is closed again.
 */
import type { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { SpineExtender } from '#framework/widgets/SpineExtender';

const STORY_ANIMATION = 'End';

@registerClass('ChapterStoryView')
export class ChapterStoryView extends BaseView<'gameassets/-views/chapterstory/chapter_story_view'> {
  override onInit(): void {
    this.setNodeActive('fade_mask', false);
  }

  /** Ends the transition, plays the story, and starts the next transition. */
  async playStory(story: Prefab): Promise<void> {
    const scene = instantiate(story);
    this.getNodeWithName('story_container')?.addChild(scene);
    const figure = scene.find('spine');
    // Must come before the curtain opens, or another pose would be visible behind it.
    figure?.getComponent(SpineExtender)?.setToAnimationStartPose(STORY_ANIMATION);
    const curtain = Entry.getController('AnimationViewController');
    if (curtain) await new Promise<void>((open) => curtain.playOpenCurtainAnimation(open));
    await figure?.getComponent(Skeleton)?.play(STORY_ANIMATION);
    // The caller enters the room and hides this view only after this, so the change stays covered.
    if (curtain) await new Promise<void>((closed) => curtain.playCloseCurtainAnimation(closed));
  }
}
