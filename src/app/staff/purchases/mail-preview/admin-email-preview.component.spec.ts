/*
 * Takes the e-mail preview through two failures in turn, first of the template list and then of
 * the rendering, and checks that a retry removes the old message before its own result is known.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { press, textsOf, until } from '#testing/signed-in-screen';
import { AdminEmailPreviewComponent } from './admin-email-preview.component';

it('takes a failure away while it tries again', async () => {
  const template = { slug: 'welcome', label: 'Welcome', fields: [], defaultSubject: '' };
  const api = {
    listEmailPreviewTemplates: vi.fn().mockRejectedValueOnce(new Error('Down')).mockResolvedValue([template]),
    listEmailPreviewLocales: vi.fn(async () => []),
    renderEmailPreview: vi.fn().mockRejectedValueOnce(new Error('No template')),
  };
  // Applies once the single rejection above is used up. This promise never settles, so the second
  // rendering stays under way while the test looks at the alerts.
  api.renderEmailPreview.mockReturnValue(new Promise(() => undefined));
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: AdminApi, useValue: api }],
  });
  document.body.append(TestBed.createComponent(AdminEmailPreviewComponent).nativeElement);
  await until(() => expect(textsOf('[role=alert]')).toEqual(['Failed to load templates: Down']));
  await press('button', 'COMMON.tryAgain');
  await until(() => expect(textsOf('[role=alert]')).toEqual(['Render failed: No template']));
  await press('button', 'Re-render');
  await until(() => expect(textsOf('[role=alert]')).toEqual([]));
  // One call failed and one is pending. The failed list caused none, because nothing is rendered
  // without a template.
  expect(api.renderEmailPreview).toHaveBeenCalledTimes(2);
});
