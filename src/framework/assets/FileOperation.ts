/** Access to small text files: those installed with the game, and those in the folder where the game can write. */
export interface FileOperation {
  filePathInWritableDirectory(name: string): string;
  writeFileText(path: string, text: string): Promise<void>;
  readFileText(path: string): Promise<string>;
  deleteFile(path: string): Promise<void>;
  fileExsits(path: string): Promise<boolean>;
}
