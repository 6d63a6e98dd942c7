import { Component } from '#engine/Component';
import { Logger } from '../host/Logger';

/** Base class for a list of objects in a prefab that code can find by name. */
export abstract class ObjectHolder<T extends { readonly name: string }> extends Component {
  private readonly objects = new Map<string, T>();

  abstract objectsForMap(): readonly (T | undefined)[];

  getObjectWithName(name: string): T | undefined {
    this.mapObjectsIfCould();
    return this.objects.get(name);
  }

  /**
   * Reads the names only if the number of objects differs from the number of known names. So a renamed node may keep
   * its old name here.
   */
  mapObjectsIfCould(): void {
    try {
      const list = this.objectsForMap();
      if (!this.isValid || list.length === this.objects.size) return;
      this.objects.clear();
      for (const each of list) if (each) this.objects.set(each.name, each);
    } catch (error) {
      Logger.error('ObjectHolder mapObjectsIfCould error: ', error);
    }
  }
}
