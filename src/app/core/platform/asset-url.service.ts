import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';

/** Gives the addresses of pictures, videos and sounds: beside the page, or on the asset server in the phone app. */
@Service()
export class AssetUrlService {
  private readonly appInfo = inject(AppInfoService);

  mobileBase(): string {
    const own = this.appInfo.appType === 'mobileApp' && environment.mobileAssetsUrl;
    return own || `${environment.qlvoAPI}/assets`;
  }

  of(path: string): string {
    const own = this.appInfo.pictureFor(path);
    if (this.appInfo.appType !== 'mobileApp') return own;
    return `${this.mobileBase().replace(/\/$/, '')}/${own.replace(/^\//, '')}`;
  }
}
