/** Makes the browser ask before the page goes. Chrome and Edge before 119 do so only if `returnValue` is set too. */
export function askToStay(event: BeforeUnloadEvent): void {
  event.preventDefault();
  event.returnValue = true;
}

/** Makes the browser ask before the page is closed or loaded anew while this work runs. */
export async function holdPage<T>(work: () => Promise<T>): Promise<T> {
  const ask = (event: BeforeUnloadEvent) => askToStay(event);
  addEventListener('beforeunload', ask);
  try {
    return await work();
  } finally {
    removeEventListener('beforeunload', ask);
  }
}
