import { inject, Pipe, type PipeTransform } from '@angular/core';
import { AssetUrlService } from '#app/core/platform/asset-url.service';

/** The address of an asset in this build. */
@Pipe({ name: 'loadExternally' })
export class LoadExternallyPipe implements PipeTransform {
  private readonly assets = inject(AssetUrlService);

  transform(path: string | null | undefined): string {
    return path ? this.assets.of(path) : '';
  }
}
