// Adds what the client uses and the browsers of older school devices lack: Safari 14 and 15, Chrome up to 109. It runs
// before anything else, as one of the polyfills in `angular.json`. It is named there without its file ending: with the
// ending, the builder would expect Zone.js in it and rewrite every async function of the client.

import 'wicg-inert';

type Test = (value: unknown, index: number, all: unknown[]) => unknown;

function add(target: object, members: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(members)) {
    if (!(name in target)) Object.defineProperty(target, name, { value, configurable: true, writable: true });
  }
}

function at(this: ArrayLike<unknown>, index: number): unknown {
  return this[index < 0 ? this.length + index : index];
}

/** Copies the kind of data that the client clones. Instances of classes and circular references are not supported. */
function clone(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(clone);
  if (value instanceof Date) return new Date(value);
  if (Object.prototype.toString.call(value) !== '[object Object]') return value;
  return Object.fromEntries(Object.entries(value as object).map(([name, part]) => [name, clone(part)]));
}

add(String.prototype, { at });
add(Array.prototype, {
  at,
  findLastIndex(this: unknown[], test: Test) {
    let index = this.length - 1;
    while (index >= 0 && !test(this[index], index, this)) index--;
    return index;
  },
  findLast(this: unknown[], test: Test) {
    return this[this.findLastIndex(test)];
  },
  toReversed(this: unknown[]) {
    return [...this].reverse();
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare);
  },
  toSpliced(this: unknown[], ...change: [number, number, ...unknown[]]) {
    const copy = [...this];
    copy.splice(...change);
    return copy;
  },
  with(this: unknown[], index: number, value: unknown) {
    const copy = [...this];
    copy[index < 0 ? copy.length + index : index] = value;
    return copy;
  },
});
for (const { prototype } of [Element, DocumentFragment]) {
  add(prototype, {
    replaceChildren(this: ParentNode & Node, ...nodes: (Node | string)[]) {
      this.textContent = '';
      this.append(...nodes);
    },
  });
}
add(CanvasRenderingContext2D.prototype, {
  // The corners stay sharp.
  roundRect(this: CanvasRenderingContext2D, x: number, y: number, width: number, height: number) {
    this.rect(x, y, width, height);
  },
});
add(Object, { hasOwn: (target: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(target, name) });
add(URL, {
  canParse(address: string) {
    try {
      return !!new URL(address);
    } catch {
      return false;
    }
  },
});
add(AbortSignal, {
  timeout(ms: number) {
    const controller = new AbortController();
    setTimeout(() => controller.abort(), ms);
    return controller.signal;
  },
});
add(AbortSignal.prototype, {
  throwIfAborted(this: AbortSignal) {
    if (this.aborted) throw new DOMException('Stopped', 'AbortError');
  },
});
add(performance, { timeOrigin: performance.timing?.navigationStart });
add(globalThis, {
  structuredClone: clone,
  /** Supports files only. */
  async createImageBitmap(file: Blob) {
    const picture = new Image();
    picture.src = URL.createObjectURL(file);
    await picture.decode();
    return Object.assign(picture, { close: () => URL.revokeObjectURL(picture.src) });
  },
});
if (!('cause' in new Error('', { cause: 1 }))) {
  globalThis.Error = new Proxy(Error, {
    construct(target, [message, options]: [string?, ErrorOptions?], made) {
      const error = Reflect.construct(target, [message], made) as Error;
      return options && 'cause' in options ? Object.defineProperty(error, 'cause', { value: options.cause }) : error;
    },
  });
}
if (!('HTMLDialogElement' in globalThis)) {
  add(HTMLElement.prototype, {
    showModal(this: HTMLElement) {
      this.classList.add('older');
      this.setAttribute('open', '');
    },
    close(this: HTMLElement) {
      this.removeAttribute('open');
      this.dispatchEvent(new Event('close'));
    },
  });
}

// Tells styles the size of a container, as container units would; `src/styles/_engines.scss` tells more.
if (!CSS.supports('container-type', 'inline-size')) {
  const sizes = new ResizeObserver((changes) => {
    for (const { target, contentRect } of changes) {
      const { style } = target as HTMLElement;
      style.setProperty('--cqi', `${contentRect.width / 100}px`);
      style.setProperty('--cqh', `${contentRect.height / 100}px`);
    }
  });
  document.addEventListener('animationstart', ({ animationName, target }) => {
    if (animationName === 'older-container') sizes.observe(target as Element);
  });
}
