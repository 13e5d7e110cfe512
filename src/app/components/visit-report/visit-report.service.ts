import { Injectable } from '@angular/core';

/** The report that the org writes of a visit. */
@Injectable({ providedIn: 'root' })
export class VisitReportService {
  /** Opens it in the system browser. */
  async abrirPdf(idVisita: string): Promise<void> {
    console.error(idVisita);
  }

  /** The org mails it to the owner of the visit. */
  async descargarPdf(idVisita: string): Promise<void> {
    console.error(idVisita);
  }

  /** The user chooses whom the org mails it to. */
  async sendMail(idVisita: string): Promise<void> {
    console.error(idVisita);
  }
}
