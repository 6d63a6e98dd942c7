import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';

/** Pictures for which `VariantManager` can store a variant. */
export enum VariantType {
  NONE = 0,
  ICON_VIDEO = 1,
}

/** A component that shows a picture with variants. */
export interface VariantObject {
  /** Returns the name of the picture to show. `VariantManager` sets this function. */
  interpolator: ((type: VariantType) => string) | undefined;
  onRefresh(): void;
}

/** Stores the current variant of each picture, and calls `onRefresh` of the registered objects when it changes. */
@registerClass('VariantManager')
export class VariantManager extends BaseManager {
  private readonly variantMap = new Map<VariantType, string>();
  private readonly variantObjectMap = new Map<VariantType, VariantObject[]>();

  override onDestroy(): void {
    this.variantMap.clear();
    this.variantObjectMap.clear();
  }

  setVariant(variant: string, type: VariantType): void {
    if (!variant || variant === this.getVariant(type)) return;
    this.variantMap.set(type, variant);
    this.refresh(type);
  }

  getVariant(type: VariantType): string | undefined {
    return this.variantMap.get(type);
  }

  isVariantValid(type: VariantType): boolean {
    return Boolean(this.getVariant(type));
  }

  registerVariantObject(object: VariantObject, type: VariantType): void {
    if (this.isVariantObjectRegistered(object, type)) return;
    this.variantObjectMap.set(type, [...this.getVariantObjects(type), object]);
    object.interpolator = (each) => this.redirectNameWithVariant(each);
  }

  unregisterVariantObject(object: VariantObject, type: VariantType): void {
    this.variantObjectMap.set(
      type,
      this.getVariantObjects(type).filter((each) => each !== object),
    );
  }

  isVariantObjectRegistered(object: VariantObject, type: VariantType): boolean {
    return this.getVariantObjects(type).includes(object);
  }

  getVariantObjects(type: VariantType): readonly VariantObject[] {
    return this.variantObjectMap.get(type) ?? [];
  }

  refresh(type: VariantType): void {
    for (const object of this.getVariantObjects(type)) object.onRefresh();
  }

  /** Returns a picture's name, such as "icon_video", or "icon_video_tt" for the variant "tt". */
  redirectNameWithVariant(type: VariantType): string {
    const variant = this.getVariant(type);
    return VariantType[type].toLowerCase() + (variant ? `_${variant}` : '');
  }
}
