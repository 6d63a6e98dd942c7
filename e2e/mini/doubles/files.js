/* The file calls that WeChat, QQ, Douyin and Huawei have in common. */

/**
 * `fail` calls a listener with an error, in the form in which the runtime reports it. `fullMessage` is the error of a
 * full storage.
 */
export function createFileSystem(phone, fail, fullMessage = 'exceeded the maximum size of the file storage limit') {
  const { files, temporaryFiles } = phone;
  const checkExists = (path) => {
    if (!files.all.has(phone.locate(path))) throw new Error(`"${path}": no such file`);
  };
  return {
    readdirSync(folder) {
      const place = phone.locate(folder);
      return [...files.all.keys()].flatMap((path) => (path.startsWith(place) ? path.slice(place.length) : []));
    },
    mkdirSync() {},
    saveFileSync(from, to) {
      const file = temporaryFiles.get(from);
      const place = phone.locate(to);
      const used = [...files.all].reduce((sum, [path, { size }]) => (path === place ? sum : sum + size), 0);
      if (used + file.size > phone.maxFileBytes) throw new Error(`saveFileSync:fail ${fullMessage}`);
      files.set(place, file);
      temporaryFiles.delete(from);
    },
    unlinkSync(path) {
      checkExists(path);
      files.delete(phone.locate(path));
    },
    statSync(path) {
      checkExists(path);
      return { lastAccessedTime: 0 };
    },
    readFile({ filePath, success, fail: hear }) {
      const file = phone.fileAt(filePath);
      if (file) void file.arrayBuffer().then((data) => success({ data }));
      else fail(hear, 'no such file');
    },
  };
}

export async function downloadFile(phone, { url, success, fail: hear }, fail) {
  try {
    const reply = await phone.fetch(url);
    const tempFilePath = `tmp://${phone.temporaryFiles.size}`;
    phone.temporaryFiles.set(tempFilePath, await reply.blob());
    success({ statusCode: reply.status, tempFilePath });
  } catch (error) {
    fail(hear, error.message);
  }
}
