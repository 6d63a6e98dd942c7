import { ports } from '../host/ports';
import type { FileOperation } from './FileOperation';
import { PageFileOperation } from './PageFileOperation';

/** Reads and writes small text files, such as the lists of bundles. Works on all hosts. */
export class FileManager {
  private static readonly page = new PageFileOperation();

  static get operation(): FileOperation {
    return ports.files ?? FileManager.page;
  }

  /** Reads a file that belongs to the build. */
  static async readFileInAssetFolder(name: string): Promise<string> {
    return ports.deliveredTexts[name] ?? FileManager.operation.readFileText(ports.packageRoot + name);
  }

  static readFile(path: string): Promise<string> {
    return FileManager.operation.readFileText(path);
  }

  static writeFile(path: string, text: string): Promise<void> {
    return FileManager.operation.writeFileText(path, text);
  }

  static async deleteFile(path: string): Promise<void> {
    if (await FileManager.fileExists(path)) await FileManager.operation.deleteFile(path);
  }

  static fileExists(path: string): Promise<boolean> {
    return FileManager.operation.fileExsits(path).catch(() => false);
  }

  static filePathInWritableDirectory(name: string): string {
    return FileManager.operation.filePathInWritableDirectory(name);
  }
}
