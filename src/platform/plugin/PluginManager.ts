/*
 * Turns each parameter into an agent through the class registry and passes questions and offers on
 * to the agents. The class name comes from the enum, so `WXRActivity` gives
 * `PluginWXRActivityAgent`. Until `setup` has run, `isEnable` returns false and `showActivity`
 * does nothing.
 */
import { createInstance } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { type ActivityCallback, PluginAgent } from './PluginAgent';
import { type PluginInfo, PluginName } from './PluginInfo';

/** Holds the plug-ins of the build. Most runtimes have none. */
export class PluginManager {
  static readonly instance = new PluginManager();
  plugins: readonly PluginAgent[] = [];

  setup(parameters: readonly PluginInfo[]): void {
    this.plugins = parameters.flatMap((parameter) => {
      const name = this.getClazzNameForChannel(parameter.channel);
      const agent = createInstance(name);
      // A parameter without a matching agent is dropped silently, so `plugins` can be shorter than
      // `parameters`.
      if (!(agent instanceof PluginAgent)) return [];
      agent.init(parameter);
      Logger.info(`init plugin:${name}`);
      return [agent];
    });
  }

  isEnable(): boolean {
    return this.plugins.some((plugin) => plugin.isEnable());
  }

  showActivity(callback: ActivityCallback): void {
    for (const plugin of this.plugins) if (plugin.isEnable()) plugin.showActivity(callback);
  }

  getClazzNameForChannel(channel: PluginName): string {
    return `Plugin${PluginName[channel]}Agent`;
  }
}
