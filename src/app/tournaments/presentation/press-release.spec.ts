/*
 * Checks the filling of placeholders with values that contain markup, brackets and dollar signs.
 */
import { fillPressRelease } from './press-release';

describe('fillPressRelease', () => {
  it('fills every occurrence with literal text, and leaves what it has no value for', () => {
    const text = '[orgName:uppercase] [schoolPosition] [total] [schoolPosition] [orgName] [total] [other]';
    // As a replacement string, '$$5' would shrink to '$5'.
    expect(fillPressRelease(text, '<i>[total]', { schoolPos: 112, total: '$$5' })).toBe(
      '&lt;I&gt;[TOTAL] 112th $$5 112th &lt;i&gt;[total] $$5 [other]',
    );
  });
});
