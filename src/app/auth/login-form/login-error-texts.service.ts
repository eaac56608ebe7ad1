import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { escapeMarkup } from '#app/core/display/escape-markup';

/** The body of a refused sign-in. */
interface LoginErrorReply {
  /** What went wrong, as a key of the LOGIN.error texts; true where this client itself has refused. */
  error?: string | true;
  /** What to say where `error` says nothing: a sentence, or the key of a text. */
  general?: string;
  /** Key of the heading, among the LOGIN.error texts. */
  title?: string;
  /** Tries left before the account is locked. */
  attemptsRemaining?: number;
  /** Values for the text; times of a curfew as "HH:mm" or "HH:mm:ss". */
  errorData?: Record<string, unknown>;
}

/** What a failed sign-in call rejects with; the server's reply is there if there was one. */
export interface LoginFailure {
  error?: LoginErrorReply | null;
  /** HTTP status; 0 when the server was not reached. */
  status?: number;
}

const family = 'LOGIN.error.';

/** Says why a sign-in was refused. The texts are markup; what people or servers put into them is escaped. */
@Service()
export class LoginErrorTextsService {
  private readonly translate = inject(TranslateService);

  /**
   * @param authType what the user signed in with
   * @param place "home" for families and tutors, who have no teacher to ask
   */
  async getErrorMessage(
    { error: body, status = 0 }: LoginFailure,
    authType: 'pin' | 'password',
    place: 'home' | 'school' = 'school',
  ): Promise<string> {
    const code = typeof body?.error === 'string' ? body.error : '';
    const general =
      (await this.text(body?.general)) || (await this.text(status ? 'LOGIN.connect.failed' : `${family}unreachable`));
    if (!code) return general;
    const params: Record<string, unknown> = {
      authType,
      place,
      attemptsRemaining: String(body?.attemptsRemaining ?? ''),
      ...(typeof body?.errorData === 'object' ? body.errorData : null),
    };
    if (code === 'outsideCurfew') {
      for (const name of ['startTime', 'endTime']) params[name] = this.formatCurfewTime(String(params[name] ?? ''));
    }
    const escaped = Object.entries(params).map(([name, value]) => [name, escapeMarkup(value)]);
    return (await this.text(family + code, Object.fromEntries(escaped))) || general;
  }

  async getErrorTitle({ error: body }: LoginFailure): Promise<string> {
    const code = body?.error === 'outsideCurfew' ? 'curfewTitle' : (body?.title ?? 'loginErrorTitle');
    return (await this.text(family + code)) || 'Log in error';
  }

  /** A time that can't be read comes back as it is. */
  formatCurfewTime(time: string): string {
    if (!time) return time;
    const date = DateFactory.new(`2000-01-01 ${time}`);
    return date.isValid() ? date.format('h:mmA') : time;
  }

  /** The text of a key, or a sentence as it is; nothing for a key without a text. */
  private async text(key: string | undefined, params?: Record<string, unknown>): Promise<string> {
    if (!key) return '';
    try {
      const text: string = await firstValueFrom(this.translate.get(key, params));
      return text === key && key.startsWith(family) ? '' : text;
    } catch {
      return '';
    }
  }
}
