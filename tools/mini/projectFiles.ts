import { existsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { RuntimeName } from './build';

/** Lowest base library of WeChat that can run the script and show its pictures. */
const WECHAT_LIBRARY = '3.6.0';

/** Returns the files that the tools of a runtime expect beside game.js, by name. */
function projectFiles(name: RuntimeName, appId: string | undefined): Readonly<Record<string, object>> {
  const portrait = { deviceOrientation: 'portrait' };
  if (name === 'qq') return { 'game.json': portrait };
  if (name === 'douyin') return { 'game.json': { ...portrait, enableIOSHighPerformanceMode: true } };
  if (name !== 'wechat') return {};
  return {
    'game.json': { ...portrait, iOSHighPerformance: true },
    'project.config.json': { ...(appId && { appid: appId }), compileType: 'game', libVersion: WECHAT_LIBRARY },
  };
}

/** Writes the files that are missing. Leaves existing ones as they are, because the studio may have changed them. */
export function addProjectFiles(name: RuntimeName, folder: string, appId?: string): void {
  for (const [file, content] of Object.entries(projectFiles(name, appId))) {
    const path = join(folder, file);
    if (!existsSync(path)) writeFileSync(path, `${JSON.stringify(content, undefined, 2)}\n`);
  }
}
