/*
 * Checks which form each kind of failure takes, and that secrets are left out.
 */
import { errorToText } from './error-to-text';

// The record with status 'inUse' becomes JSON because only a numeric status is treated as HTTP.
it.each([
  ['as it is', 'as it is'],
  [{ status: 0, statusText: '', url: 'http://a.example/x' }, 'HTTP 0 http://a.example/x'],
  [
    { status: 401, statusText: 'No  entry', url: 'http://a.example/auth3/key/s3cret?token=s' },
    'HTTP 401 No entry http://a.example/auth3/key/:key',
  ],
  [new Error('broken'), 'broken'],
  [
    { name: 'ERROR', status: 'inUse', data: { user: { pin: '1234' } } },
    '{"name":"ERROR","status":"inUse","data":{"user":{}}}',
  ],
  [undefined, 'undefined'],
])('puts %o into one line', (failure, text) => expect(errorToText(failure)).toBe(text));
