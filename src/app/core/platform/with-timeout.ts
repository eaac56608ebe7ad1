/**
 * Gives the operation's own result or failure; when the limit passes first, it fails with an error that names the
 * label.
 */
export async function withTimeout<T>(operation: Promise<T>, label: string, limitMs: number): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`${label} timed out after ${limitMs}ms`)), limitMs);
  });
  try {
    return await Promise.race([operation, limit]);
  } finally {
    clearTimeout(timer);
  }
}
