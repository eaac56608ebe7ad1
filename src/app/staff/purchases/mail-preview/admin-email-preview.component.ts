/*
 * Lets staff pick a template and a language, fill in its fields, see the resulting e-mail and send
 * it as a test. The state is a chain of signals: the loaded lists give the chosen template, this
 * gives fields and starting values, and any change of these makes the service render again. An
 * effect turns the returned HTML into a blob address for the frame. Sending stands beside this
 * chain and reads the same signals, so it doesn't wait for the preview.
 */
import { Component, computed, effect, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { AppStore } from '#app/core/state/app.store';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import { inDarkMode, withLinksOutside } from './shown-mail';

/** The preview is loaded again this many milliseconds after the last key press. */
const typingPause = 300;
const inputTypes: readonly string[] = ['date', 'email', 'url'];

/** Shows the e-mails of a seat purchase as the service makes them, and can send a test copy. */
@Component({
  selector: 'qlv-admin-email-preview',
  imports: [DvTooltipDirective, MatButton, MatCheckbox, MatInputModule, MatSelectModule, TranslatePipe],
  templateUrl: './admin-email-preview.component.html',
  styleUrl: './admin-email-preview.component.scss',
})
export class AdminEmailPreviewComponent {
  private readonly api = inject(AdminApi);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly openOutcomeText = injectOpenOutcomeText();
  private readonly tellIfLeft = injectTellIfLeft();

  /**
   * Both lists load together, and if either fails the whole resource fails.
   */
  protected readonly lists = resource({
    loader: () => Promise.all([this.api.listEmailPreviewTemplates(), this.api.listEmailPreviewLocales()]),
  });
  /**
   * Asks hasValue first, because reading the value of a failed resource throws.
   */
  protected readonly templates = computed(() => (this.lists.hasValue() ? this.lists.value()[0] : []));
  protected readonly locales = computed(() => (this.lists.hasValue() ? this.lists.value()[1] : []));

  /**
   * Starts with the first template and can be changed by staff. It returns to the first when the
   * list is loaded anew, and is empty while there is none.
   */
  protected readonly selectedSlug = linkedSignal(() => this.templates()[0]?.slug ?? '');
  protected readonly selectedLocale = signal('en-GB');
  private readonly template = computed(() => this.templates().find(({ slug }) => slug === this.selectedSlug()));
  protected readonly fields = computed(() => this.template()?.fields ?? []);
  /** The values put into the e-mail, by field name. Another template begins with its own. */
  protected readonly values = linkedSignal<Record<string, string>>(() =>
    Object.fromEntries(this.fields().map(({ name, defaultValue }) => [name, defaultValue])),
  );

  /**
   * Tells the loader that the change came from a key press. It is a plain field and not a signal,
   * so setting it never starts a rendering itself.
   */
  private isTyping = false;
  protected readonly rendered = resource({
    // Reads all three signals, so a change to any of them renders again. Without a template it
    // returns undefined, which keeps the resource idle and the loader uncalled.
    params: () => {
      const [template, props, locale] = [this.selectedSlug(), this.values(), this.selectedLocale()];
      return template ? { template, props, locale } : undefined;
    },
    loader: async ({ params: { template, props, locale }, abortSignal }) => {
      // Only typing waits; a new template or language is rendered at once. With keys at 0 and 200
      // ms, the first run is aborted at 200 and stops when it wakes at 300, and the second calls
      // the service at 500.
      if (this.isTyping) await new Promise((resolve) => setTimeout(resolve, typingPause));
      this.isTyping = false;
      // Stops here if something else has been typed meanwhile.
      abortSignal.throwIfAborted();
      return (await this.api.renderEmailPreview(template, props, locale)).html;
    },
  });
  private readonly html = keptValue(this.rendered);
  /**
   * A failed list comes first, since no e-mail can be rendered without it. Both messages depend on
   * the current status, so they vanish as soon as a retry begins.
   */
  protected readonly renderError = computed(() => {
    if (this.lists.status() === 'error') return `Failed to load templates: ${errorToText(this.lists.error())}`;
    return this.rendered.status() === 'error' ? `Render failed: ${errorToText(this.rendered.error())}` : '';
  });

  protected readonly darkMode = signal(false);
  protected readonly previewUrl = signal<SafeResourceUrl | null>(null);

  protected readonly toEmail = signal(inject(AppStore).user?.email ?? '');
  /**
   * A subject typed by staff lasts until another template is chosen, which brings its own.
   */
  protected readonly subjectOverride = linkedSignal(() => this.template()?.defaultSubject ?? '');
  protected readonly sendStatus = signal('');

  constructor() {
    // Runs again when the HTML or the dark mode changes, each time with a new blob. The cleanup
    // releases the former address before the next run and when the component goes; otherwise the
    // browser would hold every blob until the page is closed.
    effect((onCleanup) => {
      const html = this.html();
      if (!html) return;
      const shown = withLinksOutside(this.darkMode() ? inDarkMode(html) : html);
      const address = URL.createObjectURL(new Blob([shown], { type: 'text/html' }));
      // Trusting this address is safe: it was made here, and the frame runs no scripts.
      this.previewUrl.set(this.sanitizer.bypassSecurityTrustResourceUrl(address));
      onCleanup(() => URL.revokeObjectURL(address));
    });
  }

  /**
   * Lets through only the listed kinds, so a field of type "number", for example, gets a plain
   * text box.
   */
  protected inputType(type: string): string {
    return inputTypes.includes(type) ? type : 'text';
  }

  /**
   * Sets the flag before the values, so that the loader started by this change finds it. The
   * values are copied into a new object because a signal ignores an update that returns the same
   * one.
   */
  protected setFieldValue(name: string, value: string): void {
    this.isTyping = true;
    this.values.update((values) => ({ ...values, [name]: value }));
  }

  /**
   * Does nothing without a template or with a blank recipient. A blank subject is sent as
   * undefined.
   */
  protected readonly sendTest = action(async () => {
    const to = this.toEmail().trim();
    if (!this.template() || !to) return;
    this.sendStatus.set('');
    try {
      const subject = this.subjectOverride().trim() || undefined;
      const [template, locale] = [this.selectedSlug(), this.selectedLocale()];
      const { message } = await this.api.sendEmailPreview(template, this.values(), to, subject, locale);
      this.sendStatus.set(message ?? 'Sent.');
    } catch (error) {
      // The text for an open outcome goes first; the plain "Send failed" is used only where there
      // is none.
      const text = this.openOutcomeText(error) ?? `Send failed: ${errorToText(error)}`;
      this.sendStatus.set(text);
      this.tellIfLeft(error, text);
    }
  });
}
