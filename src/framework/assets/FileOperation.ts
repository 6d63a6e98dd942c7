/** Small text files of the app: those that came with it, and those in the folder that it may write to. */
export interface FileOperation {
  filePathInWritableDirectory(name: string): string;
  writeFileText(path: string, text: string): Promise<void>;
  readFileText(path: string): Promise<string>;
  deleteFile(path: string): Promise<void>;
  fileExsits(path: string): Promise<boolean>;
}
