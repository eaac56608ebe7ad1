/*
 * Presents the state of the live updates as labelled rows and lets a tester copy the logs, change
 * the deployment channel or start an update. The update service holds nearly all the state; the
 * card derives its rows from it and keeps only the "copied" flag with its timer. Creating the card
 * asks for the current package, and until that has loaded the first row says so. A change of
 * channel ends in the same sync that can also be started alone.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSelectModule } from '@angular/material/select';
import { AppInfoService } from '#app/core/config/app-info.service';
import { LiveDeployService } from '#app/core/platform/phone/live-deploy.service';
import { SetupService } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { action } from '#app/kit/state/action';
import { SetupStepSelectComponent } from './setup-step-select.component';

const copiedForMs = 1500;

/** Shows and steers the phone app's live updates. */
@Component({
  selector: 'qlv-debug-settings',
  imports: [MatButton, MatCheckbox, MatSelectModule, SetupStepSelectComponent],
  templateUrl: './debug-settings.component.html',
  styleUrl: './debug-settings.component.scss',
  host: { class: 'stack' },
})
export class DebugSettingsComponent {
  protected readonly store = inject(AppStore);
  protected readonly updates = inject(LiveDeployService);
  private readonly appInfo = inject(AppInfoService);
  private readonly clipboard = inject(Clipboard);
  private readonly setup = inject(SetupService);

  protected readonly steps = this.setup.getPhases(this.setup.findRole());
  protected readonly copied = signal(false);
  private copiedTimer?: ReturnType<typeof setTimeout>;

  private readonly runningBundle = computed(() => {
    // This has to come first: before the package is loaded, a missing one would be reported as the
    // store's own bundle.
    if (!this.updates.currentPackageLoaded()) return 'checking…';
    const running = this.updates.currentPackage();
    if (!running) return "The store build's own bundle: no live update is installed";
    const firstRun = running.isFirstRun ? ' — first run since install' : '';
    // A package with label "v7" for app "3.2" on its first run gives "Live update v7 — targets app
    // 3.2 — first run since install". An empty label or version gets its placeholder.
    return `Live update ${running.label || '(no label)'} — targets app ${running.appVersion || '?'}${firstRun}`;
  });
  protected readonly rows = computed(() => {
    const { updates } = this;
    const { android, ios } = updates.platform;
    // The keys are the labels of the rows, and their order here is the order of the entries.
    return Object.entries({
      'Running bundle': this.runningBundle(),
      Updates: updates.updatesDisabled() ? 'DISABLED (debug toggle)' : 'enabled',
      Status: updates.status(),
      Version: updates.version(),
      Channel: this.store.deploymentChannel,
      Platform: android ? 'android' : ios ? 'ios' : 'other',
      'OS sent to server': `${updates.osName || '—'} ${updates.osVersion || '—'}`,
      'Device type': this.appInfo.deviceType,
      Download: updates.progress(),
      'Last step': updates.tracking(),
    });
  });

  protected readonly copyLogs = action(async () => {
    const text = this.updates.exportLogs();
    try {
      // Where the browser has no `navigator.clipboard`, reading `writeText` throws inside this
      // `try`, so a missing clipboard and a refused write both reach the fallback.
      await navigator.clipboard.writeText(text);
    } catch (refusal) {
      // Older browsers copy only through a hidden text area, as this does.
      if (!this.clipboard.copy(text)) throw refusal;
    }
    this.copied.set(true);
    // Without this, a second press 1000 ms after the first would lose its "copied" state after
    // only 500 ms, when the first timer fires. Now it lasts the full 1500 ms from the latest
    // press.
    clearTimeout(this.copiedTimer);
    this.copiedTimer = setTimeout(() => this.copied.set(false), copiedForMs);
  });

  constructor() {
    void this.updates.refreshCurrentPackage();
    inject(DestroyRef).onDestroy(() => clearTimeout(this.copiedTimer));
  }

  protected async changeDeploymentChannel(channel: string): Promise<void> {
    this.store.deploymentChannel = channel;
    // The store keeps the channel as it was picked, and the updater gets it in lower case. The
    // wait keeps the sync from starting before the updater has taken the new channel; if this
    // rejects, no sync follows.
    await this.updates.setDeploymentChannel(channel.toLowerCase());
    this.sync();
  }

  /** The update goes on when the card is closed. */
  protected sync(): void {
    this.updates.syncUpdates().subscribe((status) => this.updates.actOnStatus(status, false));
  }
}
