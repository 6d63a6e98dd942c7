/** Access to small text files: those that belong to the build, and those that the game has written. */
export interface FileOperation {
  filePathInWritableDirectory(name: string): string;
  writeFileText(path: string, text: string): Promise<void>;
  readFileText(path: string): Promise<string>;
  deleteFile(path: string): Promise<void>;
  fileExsits(path: string): Promise<boolean>;
}
