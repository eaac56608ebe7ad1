import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';

type MaybeFormat = NameDisplayFormat | null | undefined;

const { Vorl, Initial, Both } = NameDisplayFormat;

/** Decides in which form a screen shows pupils' names, by the organisation's choice. */
@Service()
export class NameDisplayService {
  private readonly store = inject(AppStore);
  private readonly orgApi = inject(OrgApi);

  /** The more private of two formats. A format that isn't set counts as the most private. */
  mostPrivate(first: MaybeFormat, second: MaybeFormat): NameDisplayFormat {
    const formats = [first ?? Vorl, second ?? Vorl];
    return [Vorl, Initial].find((format) => formats.includes(format)) ?? Both;
  }

  resolve(settings: {
    nameDisplayFormat?: MaybeFormat;
    statsName?: MaybeFormat;
    gameResultsName?: MaybeFormat;
  }): NameDisplayFormat {
    return settings.nameDisplayFormat || this.mostPrivate(settings.statsName, settings.gameResultsName);
  }

  current(): NameDisplayFormat {
    const settings = this.store.org?.chart_settings;
    if (!settings) return Vorl;
    const { nameDisplayFormat, chartShowNames: statsName, gameNameFormat: gameResultsName } = settings;
    return this.resolve({ nameDisplayFormat, statsName, gameResultsName });
  }

  /** Loads the organisation's choice from the server, and gives the format that it results in. */
  async refresh(): Promise<NameDisplayFormat> {
    const orgId = this.store.org?.id as number;
    const settings = await firstValueFrom(this.orgApi.statsSettings(orgId), { defaultValue: null });
    const { org } = this.store;
    if (org?.id === orgId && settings) {
      this.store.org = {
        ...org,
        chart_settings: {
          ...org.chart_settings,
          showChart: settings.chartsView ?? org.chart_settings?.showChart ?? 'yes',
          chartShowNames: settings.statsName ?? Vorl,
          gameNameFormat: settings.gameResultsName ?? Vorl,
          nameDisplayFormat: settings.nameDisplayFormat ?? null,
        },
      };
    }
    return this.current();
  }

  /**
   * The format for a certain place.
   * @param options.sameSchool false where pupils of other schools see the names
   * @param options.scope the live stage that the names are shown on
   */
  formatFor(options: { sameSchool?: boolean; scope?: 'arena' | 'festival' } = {}): NameDisplayFormat {
    if (options.sameSchool === false || options.scope === 'festival') return Vorl;
    const format = this.current();
    return options.scope === 'arena' && format === Both ? Initial : format;
  }

  /** Pupils of another school are only known by their vorlnames. */
  applyCrossSchool(format: NameDisplayFormat, sameSchool: boolean): NameDisplayFormat {
    return sameSchool ? format : Vorl;
  }

  vorlOrInitial(): NameDisplayFormat {
    return this.current() === Vorl ? Vorl : Initial;
  }

  // No screen asks for what follows yet

  /** Shows and saves the organisation's choice. Where it is "both", game results still show initials. */
  setNameDisplayFormat(format: NameDisplayFormat): void {
    const { org } = this.store;
    if (!org) return;
    const choice = {
      nameDisplayFormat: format,
      chartShowNames: format,
      gameNameFormat: format === Both ? Initial : format,
    };
    if (org.chart_settings) this.store.org = { ...org, chart_settings: { ...org.chart_settings, ...choice } };
    this.orgApi.setStatsSettings(choice, org.id).subscribe({
      error: (reason) => console.warn('The name format was not saved', reason),
    });
  }
}
