/*
 * Fetches the bundle information, loads the code bundle if the runtime needs it, and reports
 * progress and the result. `start()` runs `check()` once, and a caller may run it again after a
 * failure. Both kinds of receivers are served: first the listeners added in code, then the
 * handlers stored with the component. A result is not kept for listeners that are added later, so
 * they must be registered before the check ends.
 */
import { Component } from '#engine/Component';
import { callHandlers, type EventHandler } from '#engine/components/EventHandler';
import { engine } from '#engine/Engine';
import { clamp } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { downloadPart } from '#framework/assets/downloadPart';
import { PromiseError } from '#framework/async/PromiseError';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { messageOf } from '#framework/utils/messageOf';

type ProgressListener = (percent: number) => void;
/**
 * `error` is passed only if `success` is false.
 */
type CompleteListener = (success: boolean, error?: unknown) => void;

interface ListenerEntry<Fn> {
  readonly fn: Fn;
  readonly target: object | undefined;
}

const CODE_BUNDLE = 'scripts';

/** Loads the lists of bundles, and in native apps also the bundle "scripts". */
@component('HotUpdateChecker', { single: true })
export class HotUpdateChecker extends Component {
  @stored progressEvents: readonly EventHandler[] = [];
  @stored completeEvents: readonly EventHandler[] = [];
  private readonly progressListeners: ListenerEntry<ProgressListener>[] = [];
  private readonly completeListeners: ListenerEntry<CompleteListener>[] = [];

  onProgress(fn: ProgressListener, target?: object): void {
    this.progressListeners.push({ fn, target });
  }

  offProgress(fn: ProgressListener): void {
    deleteFrom(this.progressListeners, fn);
  }

  onComplete(fn: CompleteListener, target?: object): void {
    this.completeListeners.push({ fn, target });
  }

  offComplete(fn: CompleteListener): void {
    deleteFrom(this.completeListeners, fn);
  }

  override start(): void {
    void this.check();
  }

  async check(): Promise<void> {
    try {
      await downloadPart(() => AssetBundleInfoChecker.start());
      // Without a native runtime or without build info, this step is skipped and the check still
      // counts as a success.
      if (ports.runtime.isNative && AssetBundleInfoChecker.currentBundleBuildInfo) await this.loadCodeBundle();
    } catch (error) {
      Logger.error(`Asset bundle build info update failure: ${messageOf(error)}`);
      this.finish(false, error);
      return;
    }
    // Stands outside the `try` block, so that an exception from a listener is not reported as a
    // failed check after the success was announced.
    this.finish(true);
  }

  private async loadCodeBundle(): Promise<void> {
    const info = AssetBundleInfoChecker.assetBundleInfoForName(CODE_BUNDLE);
    if (!info) throw new PromiseError(`Can not find code bundle info for ${CODE_BUNDLE}`);
    // A local bundle is loaded by its plain name. For a remote one, the path is replaced below by
    // an address that contains the hashed file name.
    let bundlePath = CODE_BUNDLE;
    const isRemote = AssetBundleInfoChecker.isRemoteAssetBundle(CODE_BUNDLE);
    Logger.debug(`Code bundle ${info.md5FileName} is ${isRemote ? 'remote' : 'local'}.`);
    if (isRemote) {
      const record = AssetBundleInfoChecker.currentBundleBuildInfo;
      if (!record?.isResourceUrlValid) throw new PromiseError('Resource url is invalid.');
      // No separator is inserted before "remote/", so the base must end with one: "base/" and
      // "scripts.ab1" give "base/remote/scripts.ab1".
      bundlePath = `${record.resourceBaseUrl}remote/${info.md5FileName}`;
      Logger.info(`Download remote code bundle from ${bundlePath}`);
    }
    const bundle = await engine.assets.loadBundle(bundlePath, info.md5);
    // `Math.max` prevents a division by zero for an empty bundle. For example, 3 of 8 files give
    // 37.5, which is reported as 38.
    await bundle.preload(bundle.list(), (done, total) => this.report(Math.round((100 * done) / Math.max(1, total))));
    Logger.info(`${isRemote ? 'Download remote code' : 'Load local code'} ${CODE_BUNDLE} bundle success.`);
  }

  private report(percent: number): void {
    const limitedPercent = clamp(percent, 0, 100);
    // Loops over a copy, because a listener may call `offProgress()` while it runs. Removing an
    // entry from the list itself would make the loop skip the next one.
    for (const { fn, target } of [...this.progressListeners]) if (target) fn.call(target, limitedPercent);
    callHandlers(this.progressEvents, limitedPercent);
  }

  private finish(success: boolean, error?: unknown): void {
    for (const { fn, target } of [...this.completeListeners]) if (target) fn.call(target, success, error);
    callHandlers(this.completeEvents, success, error);
  }
}

function deleteFrom<Fn>(list: ListenerEntry<Fn>[], fn: Fn): void {
  // Compares only the function and not the target, and removes one entry per call. A function that
  // was added twice therefore stays registered once, and an unknown one changes nothing.
  const index = list.findIndex((each) => each.fn === fn);
  if (index >= 0) list.splice(index, 1);
}
