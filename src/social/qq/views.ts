/*
 * Gives four QQ windows their prefab directories and registers each under its own string name. The
 * classes override nothing else, so all behaviour comes from `BaseQqView`. The names match those
 * of the controllers in the same folder, without the ending `Controller`.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseQqView } from './BaseQqView';

@registerClass('QqCollectionView')
export class QqCollectionView extends BaseQqView {
  override viewPrefabDirectory(): string {
    return 'remote/-qqPopUp/qqCollection';
  }
}

@registerClass('QqSignsView')
export class QqSignsView extends BaseQqView {
  override viewPrefabDirectory(): string {
    return 'remote/-qqPopUp/qqColorSigns';
  }
}

@registerClass('QqSubscribeView')
export class QqSubscribeView extends BaseQqView {
  override viewPrefabDirectory(): string {
    return 'remote/-qqPopUp/qqSubscribe';
  }
}

@registerClass('QqShareView')
export class QqShareView extends BaseQqView {
  override viewPrefabDirectory(): string {
    return 'remote/-qqPopUp/qqShare';
  }
}
