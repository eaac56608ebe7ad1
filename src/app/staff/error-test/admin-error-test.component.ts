/* eslint-disable no-console -- the lines lead to the failure in a report */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { TestErrorType } from '#app/core/net/endpoints/staff/admin-records';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { ErrorTestService } from './error-test.service';

/**
 * One button of the backend section. The whole record goes to `triggerBackendError`, which sends
 * `type` to the backend and builds its console lines from `asked` and `caught`.
 */
interface BackendTest {
  label: string;
  /**
   * Also the `track` key of the button list, so two entries must not share a type.
   */
  type: TestErrorType;
  /** How the console names the test: `asked` before the call, `caught` after it has failed. */
  asked: string;
  caught: string;
}

const backendTests: readonly BackendTest[] = [
  { label: '💀 500 Server Error', type: 'server-error', asked: '500 error', caught: '💀 Caught 500 error' },
  {
    label: '✋ 400 Validation Error',
    type: 'validation-error',
    asked: 'validation error',
    caught: '✋ Caught validation error',
  },
  {
    label: '🔒 401 Unauthorized',
    type: 'unauthorized',
    asked: 'unauthorized error',
    caught: '🔒 Caught unauthorized error',
  },
  { label: '🕳️ 404 Not Found', type: 'not-found', asked: 'not found error', caught: '🕳️ Caught not found error' },
  { label: '⏱️ Timeout Error', type: 'timeout', asked: 'timeout error', caught: '⏱️ Caught timeout error' },
  { label: '🗃️ Database Error', type: 'database-error', asked: 'database error', caught: '🗃️ Caught database error' },
  {
    label: '🌍 HTTP Request Failure',
    type: 'http-request-failure',
    asked: 'HTTP request failure',
    caught: '🌍 Caught HTTP request failure',
  },
];

/** Causes errors on purpose, so that staff can see whether reports of them arrive. What is caught is thrown again. */
@Component({
  selector: 'qlv-admin-error-test',
  imports: [CenterPageComponent, MatButton, PageComponent],
  template: `
    <qlv-page>
      <qlv-center-page [pad]="true">
        <h1>🔥 Sentry Error Testing Playground 🔥</h1>
        <section class="stack">
          <h2>Frontend Runtime Errors</h2>
          <div class="tests">
            @for (test of runtimeTests; track test.label) {
              <button class="runtime" matButton="filled" type="button" (click)="test.run()">{{ test.label }}</button>
            }
            <button matButton="filled" type="button" (click)="triggerComplexProcessingChaos()">
              🎭 Complex Pipeline Chaos
            </button>
          </div>
        </section>
        <section class="stack">
          <h2>Backend API Errors</h2>
          <div class="tests">
            @for (test of backendTests; track test.type) {
              <button class="backend" matButton="filled" type="button" (click)="triggerBackendError(test)">
                {{ test.label }}
              </button>
            }
          </div>
        </section>
        <div class="note">
          <p>Click any button to trigger an error and test Sentry integration.</p>
          <p>Check your Sentry dashboard to see if errors are being captured!</p>
        </div>
      </qlv-center-page>
    </qlv-page>
  `,
  styleUrl: './admin-error-test.component.scss',
})
export class AdminErrorTestComponent {
  private readonly adminApi = inject(AdminApi);
  private readonly errorTestService = inject(ErrorTestService);

  /**
   * The template reaches members of the class, not constants of the module.
   */
  protected readonly backendTests = backendTests;
  /**
   * The template calls these as `test.run()`, so `this` would be the record: the functions must do
   * without the component. What they return is dropped, which leaves the promise of
   * `throwAsyncError` without a handler. The labels are `track` keys and must differ.
   */
  protected readonly runtimeTests = [
    { label: '💥 Null Reference', run: throwNullReference },
    { label: '🚫 Type Error', run: throwTypeError },
    { label: '📊 Range Error', run: throwRangeError },
    { label: '⚡ Custom Error', run: throwCustomError },
    { label: '⏰ Async Error', run: throwAsyncError },
    { label: '🚨 Promise Rejection', run: throwPromiseRejection },
  ];

  constructor() {
    console.log('🧪 Sentry Error Test Component initialized');
  }

  /**
   * A failed fetch and an exception from a later synchronous step both arrive here as a rejection.
   * The click binding doesn't handle the returned promise, so the rethrown error ends as an
   * unhandled rejection.
   */
  protected async triggerComplexProcessingChaos(): Promise<void> {
    console.log('🎭 Triggering complex processing chaos pipeline...');
    try {
      // The argument is awaited before `console.log` is called, so a failed run doesn't print this
      // line.
      console.log('🎉 Somehow survived the chaos:', await this.errorTestService.processComplexDataWithChaos());
    } catch (error) {
      console.log('💥 Complex processing chaos exploded:', error);
      // Without this the promise would be fulfilled, and the failure would end with the console
      // line above.
      throw error;
    }
  }

  protected async triggerBackendError({ type, asked, caught }: BackendTest): Promise<void> {
    console.log(`🎯 Calling backend to trigger ${asked}...`);
    try {
      // If the call succeeds, nothing more is logged and no error arises.
      await this.adminApi.triggerSentryError(type);
    } catch (error) {
      console.log(`${caught} from backend:`, error);
      throw error;
    }
  }
}

function throwNullReference(): void {
  console.log('🎯 Triggering null reference error...');
  // The double cast gets a null past the compiler. Reading a property of it throws a TypeError
  // while the argument below is evaluated, so that `console.log` isn't reached.
  const nothing = null as unknown as { property: string };
  console.log(nothing.property);
}

function throwTypeError(): void {
  console.log('🎯 Triggering type error...');
  // A number has no `toUpperCase`: the lookup gives undefined, and calling that throws the
  // TypeError.
  (42 as unknown as string).toUpperCase();
}

function throwRangeError(): void {
  console.log('🎯 Triggering range error...');
  // A single numeric argument is taken as the length. It must be a whole number from 0 to 2^32 -
  // 1, so -1 throws a RangeError.
  console.log(new Array(-1));
}

function throwCustomError(): void {
  console.log('🎯 Triggering custom error...');
  throw new Error('💣 This is a custom error thrown for Sentry testing!');
}

/** Rejects without anybody handling it. */
async function throwAsyncError(): Promise<void> {
  console.log('🎯 Triggering async error...');
  // The rejection passes through `await` into the promise this function returns, about 100 ms
  // after the click.
  await simulateAsyncOperation();
}

const simulateAsyncOperation = () =>
  new Promise((_, reject) => {
    // The error is created inside the timer's callback, so its stack begins there and not at the
    // click.
    setTimeout(() => reject(new Error('⚡ Async operation failed catastrophically!')), 100);
  });

function throwPromiseRejection(): void {
  console.log('🎯 Triggering unhandled promise rejection...');
  // `void` only marks the promise as dropped on purpose and doesn't handle it. The function itself
  // returns normally.
  void Promise.reject(new Error('🚨 Unhandled promise rejection for Sentry!'));
}
