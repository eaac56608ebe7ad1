import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';

export interface MarketingCode {
  id: number;
  /** The code itself, at most 100 characters. */
  code: string;
  description: string;
  /** How often the code was recorded. */
  count: number;
}

type Wording = Pick<MarketingCode, 'code' | 'description'>;

const base = 'marketing/via-code';

/** Codes of marketing campaigns. Their links to the subscription pages carry one as `?via=`. */
@Service()
export class MarketingApi {
  private readonly nest = inject(NestService);

  listCodes(): Promise<MarketingCode[]> {
    return this.nest.get(`${base}/list`);
  }

  createCode(code: Wording): Promise<unknown> {
    return this.nest.post('once', base, code);
  }

  editCode(id: number, code: Wording): Promise<unknown> {
    return this.nest.patch('set', `${base}/${id}`, code);
  }

  deleteCode(id: number): Promise<unknown> {
    return this.nest.delete('remove', `${base}/${id}`);
  }

  // No screen asks for what follows yet

  recordViaCode(code: string, emails: string[]): Promise<unknown> {
    return this.nest.post('once', `${base}/${encodeURIComponent(code)}/record`, { emails });
  }
}
