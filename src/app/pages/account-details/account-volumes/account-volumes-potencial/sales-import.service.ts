import { inject, Injectable } from '@angular/core';
import type { InformeVentas, VolumenPotencial } from '../../../../models/potential-volume';
import { JerarquiaMaterialesDataService } from '../../../../services/data/jerarquia-materiales-data.service';
import type { Task } from '../../../../services/saving/saving.service';
import { NotificationsService } from '../../../../services/screen/notifications.service';
import { Stores } from '../../../../services/screen/stores';
import { WebviewService } from '../../../../services/screen/webview.service';
import { failedRequestMessage, withReason } from '../../../../services/utils/messages';
import { saveAll } from '../../../../services/utils/save-all';
import { changeError, creationError } from './potential-lines';
import { PotentialVolumesService } from './potential-volumes.service';
import { importPlan } from './sales-import';

/**
 * Imports the sales report of a point of sale into its potential volumes. The import continues if the user
 * leaves the page. If it fails, a message appears on whichever page is open.
 */
@Injectable({ providedIn: 'root' })
export class SalesImportService {
  private readonly materials = inject(JerarquiaMaterialesDataService);
  private readonly notifications = inject(NotificationsService);
  private readonly stores = inject(Stores);
  private readonly volumes = inject(PotentialVolumesService);
  private readonly webview = inject(WebviewService);
  /**
   * Running imports, by the ID of their point of sale. If the user reopens the potential volumes, the page
   * waits for the running import.
   */
  private readonly runningImports = new Map<string, Promise<boolean>>();

  /**
   * Starts an import after the previous import for the same point of sale has ended. Volumes that are already
   * correct in the org are not written again.
   */
  start(pdv: string, report: InformeVentas[]): void {
    const previousImport = this.runningImports.get(pdv) ?? Promise.resolve();
    const newImport = this.stores.whileSaving(async () => {
      await previousImport;
      const failure = await this.volcadoDeDatos(pdv, report);
      if (failure) void this.notifications.showToast(failure);
      return !failure;
    });
    this.runningImports.set(pdv, newImport);
    void newImport.then(() => {
      if (this.runningImports.get(pdv) === newImport) this.runningImports.delete(pdv);
    });
  }

  /**
   * Returns a promise that tells whether the running import succeeds, or undefined if no import is running.
   */
  runningImport(pdv: string): Promise<boolean> | undefined {
    return this.runningImports.get(pdv);
  }

  /**
   * Imports the sales report. Returns a message for the user if a part of the import fails, otherwise
   * undefined.
   */
  private async volcadoDeDatos(pdv: string, report: InformeVentas[]): Promise<string | undefined> {
    const task = 'volcar el informe de ventas';
    if (!this.webview.isOnline()) return failedRequestMessage(task);
    let lines: VolumenPotencial[];
    try {
      lines = await this.volumes.read(pdv);
    } catch (error) {
      console.error(error);
      return failedRequestMessage(task, error);
    }
    const { changes, additions } = importPlan(
      report,
      lines,
      (material) => this.materials.getFieldFromInformeVentas(material, 3).id,
    );
    const [changed, added] = await Promise.all([
      saveAll(changes, ({ line, litres }, task) => this.volumes.change(line, litres, task)),
      saveAll(additions, (addition, task) => this.crearVolcado(pdv, addition, task)),
    ]);
    if (added.failed.length) return withReason(creationError, added.reason);
    return changed.failed.length ? withReason(changeError, changed.reason) : undefined;
  }

  private async crearVolcado(
    pdv: string,
    { format, litres }: { format: string; litres: number },
    task: Task,
  ): Promise<boolean> {
    const KX_fld_tipo__c = '2';
    const line = await this.volumes.create(
      Object.assign(this.volumes.newLine(pdv), {
        RecordTypeId: this.volumes.recordTypeOf(KX_fld_tipo__c),
        KX_fld_tipo__c,
        KX_fld_jm__c: format,
        KX_fld_volumen__c: litres,
      }),
      task,
    );
    return !!line;
  }
}
