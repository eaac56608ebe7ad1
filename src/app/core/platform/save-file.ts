type FileSaver = (file: Blob, fileName: string) => unknown;

let ownSaver: FileSaver | undefined;

/** Phone apps know no downloads: there, files go this way. */
export function saveFilesWith(saver: FileSaver | undefined): void {
  ownSaver = saver;
}

/** Offers a file to the user: as a download, unless the app around the client has its own way. */
export function saveFile(file: Blob, fileName: string): void {
  if (ownSaver) {
    void ownSaver(file, fileName);
    return;
  }
  const address = URL.createObjectURL(file);
  const link = document.createElement('a');
  link.href = address;
  link.download = fileName;
  link.click();
  // the browser reads the address after the click has been handled
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
